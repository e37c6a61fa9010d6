using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Collection;

/// <summary>A question inside a screen. It is there while it has a model, and takes one answer only.</summary>
public abstract class EmbeddedPopup<T> : ModelView<T> where T : class
{
    Popup _popup = null!;

    public void Open(T model)
    {
        // One that is still on its way out comes in anew.
        Object.Active = false;
        Model = model;
        Object.Active = true;
    }

    public async void Close()
    {
        Model = null;
        await _popup.Leave();
        if (Model == null && !IsDestroyed)
            Object.Active = false;
    }

    /// <param name="declining">Buttons beside the popup's own that only close it.</param>
    protected void Embed(Popup popup, params ReadOnlySpan<Button> declining)
    {
        _popup = popup;
        popup.CloseButton.Clicked += Close;
        foreach (var button in declining)
            button.Clicked += Close;
        this.Children(popup.Blurred()).Hidden();
    }

    /// <summary>Lets the button close the popup with an answer.</summary>
    protected void Answer(Button button, Action<T> answer) => button.Clicked += () =>
    {
        if (Model is not { } model)
            return;
        Close();
        answer(model);
    };
}

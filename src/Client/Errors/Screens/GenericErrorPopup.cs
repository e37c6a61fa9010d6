/*
 * Builds a notice popup with one button and hands its labels and button to a
 * GenericErrorPopupViewModel. Build pairs that view with a GenericErrorPopupLocationLoader under
 * Name, while Show fills the model itself to make a test scene.
 */
using Fieldmark.Client.Ui;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>A popup with a sentence and a button.</summary>
static class GenericErrorPopup
{
    public const string Name = "GenericErrorPopup", Route = "/frontend/error-popup";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new GenericErrorPopupLocationLoader { ViewModel = view, NavigateBackOnError = true });
    }

    static GenericErrorPopupViewModel BuildView()
    {
        var popup = Notice("errors.fallback.title", "errors.fallback.description", "common.ok", out var ok);
        // The description is the first Label found under Content, so a label that is found before
        // it would get the error's text instead.
        return popup.With(new GenericErrorPopupViewModel
        {
            Title = popup.Title, Description = popup.Content.Object.FindAll<Label>().First(), DismissButton = ok,
        });
    }

    [TestScene("error-popup")]
    static SceneObject Show()
    {
        var view = BuildView();
        view.Model = new(
            new ErrorPopup("last_copy_in_deck", "errors.last_copy_in_deck.title", "errors.last_copy_in_deck.description", Route),
            static () => { });
        return new SceneObject("Scene", Page(Text("errors.fallback.title", Letters.Dela(84)).At(32, 40, 1000, 200)), view);
    }
}

/*
 * Lays out the nameplate, the field with its shuffle button, and the confirm button, and passes
 * presses to the callbacks of the current model. The constructor wires everything once, and Show
 * then only switches parts on and off. Handlers look up Model when pressed, so they use the newest
 * one and do nothing while there is none.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>Lets the player write a name or draw one, and see it on the nameplate.</summary>
public sealed class NameChangePopupViewModel : ModelView<NameChangePopupModel>
{
    /// <summary>As many letters as the backend takes.</summary>
    const int LongestName = 20;

    readonly PlayerNameplateViewModel _nameplate;
    readonly Button _confirmButton = Button("nameChange.confirm"), _randomizeButton = IconButton("shuffle", ButtonLook.RaisedOnPanel);
    readonly Row _editing = new() { Spacing = 20 };
    readonly Label _locked = Text("nameChange.locked", Letters.Condensed(40, Palette.Quiet));

    /// <summary>Everything beside the popup.</summary>
    readonly Button _backgroundButton = new();

    public NameChangePopupViewModel()
    {
        var field = Field("nameChange.hint");
        (field.MaxLength, field.IsWrittenAnew) = (LongestName, true);
        // The same field is also given to the nameplate as NameInput, which is how the two are
        // tied together.
        _editing.Children(new SceneObject("Name", field.Fill(new Insets(0, 0, 0, 4))).Grow(), _randomizeButton.Wide(140));
        var popup = Popup("nameChange.title",
            _nameplate = new PlayerNameplateViewModel { NameInput = field }, Gap(), _editing.Tall(104), _locked, Gap(),
            _confirmButton.Tall(124));
        // As the first child it lies beneath the popup's other parts, so it gets only the presses
        // beside them.
        popup.Object.Insert(0, _backgroundButton.Fill());
        this.Children(popup);

        foreach (var button in (Button[])[popup.CloseButton, _backgroundButton])
            button.And(new NavigationButton()).Clicked += () => Model?.OnCloseClicked();
        // The tutorial asks once, also when the backend has not answered yet.
        foreach (var button in (Button[])[popup.CloseButton, _confirmButton])
            button.And(new CompleteFtueStageButton(FtueStages.UnlockedNameChangePopup, FtueStages.UnlockedStorePopup));
        _confirmButton.Clicked += () => Model?.OnConfirmClicked();
        _randomizeButton.Clicked += () => Model?.OnRandomizeClicked();
        // Finishing in the field goes through the confirm button, so the tutorial step on that
        // button is taken along.
        field.Confirmed += _confirmButton.Click;
    }

    protected override void Show(NameChangePopupModel model)
    {
        _nameplate.Model = model.PlayerNameplateModel;
        // A locked name shows the note in place of the field and the confirm button; the nameplate
        // stays in both cases.
        _editing.Object.Active = _confirmButton.Object.Active = !model.Locked;
        _locked.Object.Active = model.Locked;
        // No second name can be confirmed or drawn until the first is answered.
        _confirmButton.Interactable = _randomizeButton.Interactable = !model.IsSending;
        // In the tutorial only the press beside the popup is turned off; the close button still
        // works.
        _backgroundButton.Interactable = !model.IsFtuePopup;
    }
}

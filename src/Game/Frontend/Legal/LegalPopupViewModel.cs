/*
 * Shows a popup with texts on data and credits, and below them the button that leads to account
 * deletion. The view deletes nothing itself: it passes the press to its model, whose
 * CanDeleteCloudSave decides whether the button can be used.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.Legal;

/// <summary>What is kept of the player, whose work the game stands on, and a button to delete the account.</summary>
public sealed class LegalPopupViewModel : ModelView<LegalPopupModel>
{
    public LegalPopupViewModel()
    {
        this.Children(Popup("legal.title",
            Heading("legal.dataTitle"),
            Text("legal.data", Letters.Condensed(38, Palette.Quiet)),
            Gap(),
            Heading("legal.creditsTitle"),
            Text("legal.credits", Letters.Condensed(38, Palette.Quiet)),
            Separator(),
            DeleteCloudSaveButton.Tall(116)).Closable());
        // Wired once, with Model read at the press; before a model has come, a press does nothing.
        DeleteCloudSaveButton.Clicked += () => Model?.OnDeleteCloudSavePressed();

        static Label Heading(LocalizedString text) => Text(text, Letters.Bold(42));
    }

    public Button DeleteCloudSaveButton { get; } = Button("legal.delete", ButtonLook.RaisedOnPanel, 42, "trash");

    protected override void Show(LegalPopupModel model) => DeleteCloudSaveButton.Interactable = model.CanDeleteCloudSave;
}

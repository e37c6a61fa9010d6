using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Legal;

/// <summary>What is kept of the player, whose work the game stands on, and the way to delete the account.</summary>
static class LegalPopup
{
    public const string Name = "LegalPopup", Route = "/frontend/legal";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new LegalPopupLocationLoader { ViewModel = view });
    }

    static LegalPopupViewModel BuildView()
    {
        var popup = Popup("legal.title",
            Heading("legal.dataTitle"),
            Text("legal.data", Letters.Condensed(38, Palette.Quiet)),
            Gap(),
            Heading("legal.creditsTitle"),
            Text("legal.credits", Letters.Condensed(38, Palette.Quiet)),
            Separator(),
            Button("legal.delete", ButtonLook.RaisedOnPanel, 42, "trash").Tall(116).Out(out var delete));
        popup.CloseButton.And(new NavigationButton());
        return popup.With(new LegalPopupViewModel { DeleteCloudSaveButton = delete });

        static Label Heading(LocalizedString text) => Text(text, Letters.Bold(42));
    }

    [TestScene("legal-popup")]
    static SceneObject Try() => Page(new BlurBehind(), BuildView());
}

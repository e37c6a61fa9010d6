using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Support;

/// <summary>The ways to get help.</summary>
static class SupportPopup
{
    public const string Name = "SupportPopup", Route = "/frontend/support";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new SupportPopupLocationLoader { ViewModel = view });
    }

    static SupportPopupViewModel BuildView()
    {
        var popup = Popup("support.title",
            Text("support.text", Letters.Condensed(40, Palette.Quiet)),
            Gap(),
            Way("support.answers", "question").Out(out var helpCentre),
            Way("support.write", "paper-plane-tilt").Out(out var create),
            Way("support.messages", "chat-circle-text").Out(out var tickets));
        popup.CloseButton.And(new NavigationButton());
        return popup.With(
            new SupportPopupViewModel { HelpCenterButton = helpCentre, CreateTicketButton = create, MyTicketButton = tickets });

        static Button Way(LocalizedString text, string icon) => Button(text, ButtonLook.RaisedOnPanel, 42, icon).Tall(116);
    }

    [TestScene("support-popup")]
    static SceneObject Try() => Page(new BlurBehind(), BuildView());
}

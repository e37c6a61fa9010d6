/*
 * Lays out three buttons that each call one action of the model. They are built before a model is
 * set, so each handler reads Model only at the click: a later model takes effect without new
 * buttons, and a click without a model does nothing.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.Support;

/// <summary>Three ways to get help.</summary>
public sealed class SupportPopupViewModel : Component, IViewModel<SupportPopupModel?>
{
    public SupportPopupViewModel()
    {
        this.Children(Popup("support.title",
            Text("support.text", Letters.Condensed(40, Palette.Quiet)),
            Gap(),
            Way("support.answers", "question", () => Model?.OnHelpCenterClicked()),
            Way("support.write", "paper-plane-tilt", () => Model?.OnCreateNewTicketClicked()),
            Way("support.messages", "chat-circle-text", () => Model?.OnMyTicketsClicked())).Closable());
    }

    public SupportPopupModel? Model { private get; set; }

    static Button Way(LocalizedString text, string icon, Action clicked)
    {
        var button = Button(text, ButtonLook.RaisedOnPanel, 42, icon).Tall(116);
        button.Clicked += clicked;
        return button;
    }
}

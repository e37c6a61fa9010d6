using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.Support;

/// <summary>Three ways to get help.</summary>
public sealed class SupportPopupViewModel : Component, IViewModel<SupportPopupModel?>
{
    public required Button HelpCenterButton { get; init; }

    public required Button CreateTicketButton { get; init; }

    public required Button MyTicketButton { get; init; }

    public SupportPopupModel? Model { private get; set; }

    protected override void Awake()
    {
        HelpCenterButton.Clicked += () => Model?.OnHelpCenterClicked();
        CreateTicketButton.Clicked += () => Model?.OnCreateNewTicketClicked();
        MyTicketButton.Clicked += () => Model?.OnMyTicketsClicked();
    }
}

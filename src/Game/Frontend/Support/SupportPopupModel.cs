namespace Fieldmark.Game.Frontend.Support;

/// <summary>What the ways to get help do.</summary>
public sealed record SupportPopupModel(Action OnHelpCenterClicked, Action OnCreateNewTicketClicked, Action OnMyTicketsClicked);

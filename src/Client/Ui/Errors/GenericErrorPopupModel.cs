namespace Fieldmark.Client.Errors.Screens;

/// <summary>What the backend refused, and the way back.</summary>
public sealed record GenericErrorPopupModel(ErrorPopup ErrorPopupInfo, Action OnDismissPressed);

using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>What the backend refused, and the way back.</summary>
public sealed record GenericErrorPopupModel(ErrorPopup ErrorPopupInfo, Action OnDismissPressed);

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>Both answers, and whether the account is being deleted already.</summary>
public sealed record ConfirmAccountDeletePopupModel(Action OnCancelPressed, Action OnConfirmPressed, bool IsDeleting = false);

namespace Fieldmark.Game.Frontend.Legal;

/// <summary>Whether the player may delete the account, and the way there.</summary>
public sealed record LegalPopupModel(bool CanDeleteCloudSave, Action OnDeleteCloudSavePressed);

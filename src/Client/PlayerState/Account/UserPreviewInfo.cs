namespace Fieldmark.Client.PlayerState.Account;

/// <summary>What helps a player to tell their accounts apart, in universal time.</summary>
public sealed record UserPreviewInfo(string DisplayName, DateTime? CreatedAt, DateTime? LoggedInAt);

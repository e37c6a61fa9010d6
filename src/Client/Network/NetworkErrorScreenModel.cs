namespace Fieldmark.Client.Network;

/// <summary>How long the backend has been silent, in attempts to reach it.</summary>
public sealed record NetworkErrorScreenModel(int RetryCount, Action OnRetryClicked);

namespace Fieldmark.Client.Network;

/// <summary>How long the backend has been silent, in attempts to reach it.</summary>
/// <param name="FriendsAddress">Of the friend's backend that has been silent for so long that it may have moved.</param>
public sealed record NetworkErrorScreenModel(int RetryCount, Action OnRetryClicked, string? FriendsAddress = null);

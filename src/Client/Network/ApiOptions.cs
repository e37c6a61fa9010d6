using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>What every call tells the backend about this client: once without the player, and once with.</summary>
public sealed class ApiOptions(CallOptions unauthenticated, CallOptions authenticated, string? accessToken, string? player)
{
    public CallOptions UnauthenticatedCallOptions { get; } = unauthenticated;

    public CallOptions AuthenticatedCallOptions { get; } = authenticated;

    /// <summary>The token in the authenticated options; null while there is none.</summary>
    public string? AccessToken { get; } = accessToken;

    /// <summary>Whose token it is, or will be; null while nobody is signed in.</summary>
    public string? Player { get; } = player;
}

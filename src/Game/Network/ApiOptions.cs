using Grpc.Core;

namespace Fieldmark.Game.Network;

/// <summary>What every call tells the backend about this client: once without the player, and once with.</summary>
public sealed class ApiOptions(CallOptions unauthenticated, CallOptions authenticated, string? accessToken)
{
    public CallOptions UnauthenticatedCallOptions { get; } = unauthenticated;

    public CallOptions AuthenticatedCallOptions { get; } = authenticated;

    /// <summary>The token in the authenticated options; null while there is none.</summary>
    public string? AccessToken { get; } = accessToken;
}

namespace Fieldmark.Client.Network;

/// <summary>The tokens of the signed-in player.</summary>
/// <param name="JwtToken">What the last access token said; kept while a new one is awaited.</param>
/// <param name="RefreshToken">Opens the account until it is withdrawn.</param>
/// <param name="AccessToken">Goes with every call; null while a new one is awaited.</param>
public sealed record AuthToken(JwtToken JwtToken, string RefreshToken, string? AccessToken)
{
    /// <summary>Leaves the tokens out: whatever is printed may end up in a log.</summary>
    public override string ToString() => $"AuthToken of {JwtToken.Subject}";
}

using Fieldmark.Client.Network;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Client.PlayerState.Account;

public static class RefreshTokensExtensions
{
    /// <summary>Whose tokens these are; null when they can't be read.</summary>
    public static string? UserId(this RefreshTokens tokens)
    {
        try
        {
            return JwtToken.Parse(tokens.AccessToken).Subject;
        }
        catch (Exception)
        {
            return null;
        }
    }
}

namespace Fieldmark.Client.Network;

/// <summary>Holds the tokens of the signed-in player and keeps the access token fresh.</summary>
public interface IRequestAuthentication
{
    /// <summary>The tokens now and after every change; null while nobody is signed in.</summary>
    IObservable<AuthToken?> AuthTokenChanged { get; }

    /// <summary>Signs a player in.</summary>
    void SetRefreshToken(string? refreshToken, string? accessToken);

    /// <summary>Signs the player out.</summary>
    void ClearRefreshToken();

    /// <summary>Drops the access token, so that a new one is fetched.</summary>
    void ClearAccessToken();

    /// <summary>What an access token says; fails when it can't be read.</summary>
    JwtToken Payload(string token);
}

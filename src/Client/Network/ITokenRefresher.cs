namespace Fieldmark.Client.Network;

/// <summary>Gets new access tokens.</summary>
public interface ITokenRefresher
{
    IObservable<string> RefreshToken(string refreshToken);
}

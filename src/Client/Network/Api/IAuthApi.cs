using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>Accounts and the ways into them.</summary>
public interface IAuthApi
{
    IObservable<CreateAuthSecretResponse> CreateAuthSecret();

    IObservable<CreateAccountResponse> CreateAccount(string authSecret);

    /// <summary>Tokens for every account that the secret opens.</summary>
    IObservable<LoginResponse> Login(string authSecret);

    IObservable<RefreshResponse> Refresh(string refreshToken);

    IObservable<Unit> CreateLinkWithSecret(string authSecret);

    IObservable<Unit> CreateLinkWithOIDC(string idToken);

    IObservable<Unit> DeleteLink(string authKey);

    /// <summary>What opens the account that this access token belongs to; by default the one that is signed in.</summary>
    IObservable<GetLinksForUserResponse> GetLinksForUser(string? accessToken = null);

    IObservable<LoginWithOIDCResponse> LoginWithOIDC(string idToken);

    IObservable<Unit> DeleteAccount();

    /// <summary>Finds out whether the backend answers, and unless it is unauthenticated, whether it knows the player.</summary>
    IObservable<Unit> Ping(RequestType requestType);
}

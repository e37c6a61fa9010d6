/*
 * Wraps the account, login and token calls of the auth service. Calls that create or obtain
 * credentials go out as Unauthenticated, those that change the links of an account or delete it as
 * Authenticated; GetLinksForUser and Ping decide by their argument. Each lambda hands the options
 * it receives on to the client, so what the inherited helpers put there reaches the call.
 */
using System.Reactive;
using System.Reactive.Linq;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IAuthApi"/>
public sealed class AuthApi : BaseApi<AuthService.AuthServiceClient>, ITokenRefresher, IAuthApi
{
    public IObservable<CreateAuthSecretResponse> CreateAuthSecret() =>
        AskPatiently(options => Client.CreateAuthSecretAsync(new(), options), RequestType.Unauthenticated);

    public IObservable<CreateAccountResponse> CreateAccount(string authSecret) =>
        AskPatiently(options => Client.CreateAccountAsync(new() { AuthSecret = authSecret }, options), RequestType.Unauthenticated);

    public IObservable<LoginResponse> Login(string authSecret) =>
        AskPatiently(options => Client.LoginAsync(new() { AuthSecret = authSecret }, options), RequestType.Unauthenticated);

    /// <summary>
    /// The refresh token travels in the request itself, so the call is marked as one that needs no
    /// access token.
    /// </summary>
    public IObservable<RefreshResponse> Refresh(string refreshToken) =>
        AskPatiently(options => Client.RefreshAsync(new() { RefreshToken = refreshToken }, options), RequestType.Unauthenticated);

    public IObservable<Unit> CreateLinkWithSecret(string authSecret) =>
        DoPatiently(options => Client.CreateLinkWithSecretAsync(new() { AuthSecret = authSecret }, options), RequestType.Authenticated);

    public IObservable<Unit> CreateLinkWithOIDC(string idToken) =>
        DoPatiently(options => Client.CreateLinkWithOIDCAsync(new() { IdToken = idToken }, options), RequestType.Authenticated);

    public IObservable<Unit> DeleteLink(string authKey) =>
        DoPatiently(options => Client.DeleteLinkAsync(new() { AuthKey = authKey }, options), RequestType.Authenticated);

    /// <summary>
    /// Null leaves the credentials to the authenticated kind of request. A given token is put into
    /// the options here instead, and the call is then marked Unauthenticated although it carries
    /// one.
    /// </summary>
    public IObservable<GetLinksForUserResponse> GetLinksForUser(string? accessToken = null) => accessToken == null
        ? AskPatiently(options => Client.GetLinksForUserAsync(new(), options), RequestType.Authenticated)
        : AskPatiently(options =>
            Client.GetLinksForUserAsync(new(), RequestOptions.WithAccessToken(options, accessToken)), RequestType.Unauthenticated);

    public IObservable<LoginWithOIDCResponse> LoginWithOIDC(string idToken) =>
        AskPatiently(options => Client.LoginWithOIDCAsync(new() { IdToken = idToken }, options), RequestType.Unauthenticated);

    public IObservable<Unit> DeleteAccount() =>
        DoPatiently(options => Client.DeleteAccountAsync(new(), options), RequestType.Authenticated);

    /// <summary>
    /// The flag in the request follows from the request type, so the two can't disagree:
    /// Unauthenticated sends false, Authenticated sends true.
    /// </summary>
    public IObservable<Unit> Ping(RequestType requestType) =>
        DoPatiently(options => Client.PingAsync(new() { Auth = requestType != RequestType.Unauthenticated }, options), requestType);

    /// <summary>
    /// Keeps only the access token of the response; whoever needs more of it calls Refresh. Errors
    /// pass through Select unchanged.
    /// </summary>
    public IObservable<string> RefreshToken(string refreshToken) => Refresh(refreshToken).Select(response => response.AccessToken);

    protected override AuthService.AuthServiceClient CreateClient(ChannelBase channel) => new(channel);
}

/*
 * Hands out tokens to devices and keeps the links by which an account can be opened. LinkOf turns
 * a secret into a key, which CreateAccount and CreateLinkWithSecret store and Login looks up.
 * Login gives a refresh token for each account found, and Refresh turns such a token into new
 * access tokens. Methods open to everybody work from the request or check the token themselves;
 * the others rely on CallGuard having set the player beforehand.
 */
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.AspNetCore.Authorization;

namespace Fieldmark.Backend.Calls;

/// <summary>Accounts and the ways into them. A device signs in with a secret, of which only the hash is kept.</summary>
sealed class AuthCalls(Tokens tokens, PlayerStore players, NewPlayer newPlayer, PlayerClock clock) : AuthService.AuthServiceBase
{
    /// <summary>
    /// Also the least length in UTF-8 bytes that LinkOf accepts. A secret made here has 43
    /// characters, as 32 bytes become 43 in Base64Url, and so passes.
    /// </summary>
    const int SecretBytes = 32;

    /// <summary>All are written anew with each that is added.</summary>
    const int MostLinks = 20;

    /// <summary>
    /// Stores nothing: the secret opens an account only after CreateAccount or CreateLinkWithSecret
    /// has been called with it.
    /// </summary>
    [AllowAnonymous]
    public override Task<CreateAuthSecretResponse> CreateAuthSecret(Empty request, ServerCallContext call) =>
        Task.FromResult(
            new CreateAuthSecretResponse { AuthSecret = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(SecretBytes)) });

    [AllowAnonymous]
    public override async Task<CreateAccountResponse> CreateAccount(CreateAccountRequest request, ServerCallContext call)
    {
        // LinkOf refuses a secret of the wrong length before any account is made.
        var player = await newPlayer.Create(LinkOf(request.AuthSecret), call.RequestId(), call.Language());
        return new() { RefreshToken = tokens.Refresh(player.Id), AccessToken = tokens.Access(player.Id) };
    }

    [AllowAnonymous]
    public override async Task<LoginResponse> Login(LoginRequest request, ServerCallContext call)
    {
        // CreateLinkWithSecret looks for duplicates among the caller's own links only, so one
        // secret may open several accounts. The answer has a pair of tokens for each.
        var accounts = await players.OpenedBy(LinkOf(request.AuthSecret));
        if (accounts.Count == 0)
            throw new Refusal(ErrorCodes.NoAccount);
        return new()
        {
            RefreshTokens = { accounts.Select(player =>
                new RefreshTokens { RefreshToken = tokens.Refresh(player.Id), AccessToken = tokens.Access(player.Id) }) },
        };
    }

    [AllowAnonymous]
    public override async Task<RefreshResponse> Refresh(RefreshRequest request, ServerCallContext call)
    {
        // Read accepts expired tokens, so the expiry needs its own check. An access token fails
        // here, because its use differs.
        if (tokens.Read(request.RefreshToken, TokenUse.Refresh) is not { } claims || tokens.IsExpired(claims))
            throw new Refusal(ErrorCodes.RefreshTokenInvalid, StatusCode.Unauthenticated);
        // A token's signature stays valid after its account is deleted; only this lookup stops it
        // from yielding access tokens.
        if (await players.Find(claims.Player) is null)
            throw new Refusal(ErrorCodes.AccountDeleted, StatusCode.Unauthenticated);
        return new() { AccessToken = tokens.Access(claims.Player) };
    }

    // Open to players who are already gone, so that a repeated call has the same answer.
    [AllowAnonymous]
    public override async Task<Empty> DeleteAccount(Empty request, ServerCallContext call)
    {
        // The guard skips anonymous methods, so PlayerOf checks the access token here. The guard
        // itself would refuse a repeated call with AccountDeleted.
        if (await players.Find(tokens.PlayerOf(call.RequestHeaders)) is { } player)
            await players.Delete(player);
        return new();
    }

    public override Task<Empty> CreateLinkWithSecret(CreateLinkWithSecretRequest request, ServerCallContext call)
    {
        var link = LinkOf(request.AuthSecret);
        // The duplicate check comes before the limit: with 20 links, sending a known secret again
        // still succeeds and changes nothing, while a new one is refused.
        return players.Act(call, player => player.Links.Exists(known => known.Key == link) ? player
            : player.Links.Count >= MostLinks ? throw new Refusal(ErrorCodes.TooManyLinks)
            : player with { Links = player.Links.Add(new AccountLink(link, clock.Now)) });
    }

    public override Task<Empty> DeleteLink(DeleteLinkRequest request, ServerCallContext call) => players.Act(call, player =>
    {
        // The key is the hashed form that GetLinksForUser lists, not the secret. An unknown key is
        // reported as such even when only one link is left.
        var link = player.Links.Find(link => link.Key == request.AuthKey) ?? throw new Refusal(ErrorCodes.LinkUnknown);
        // Without a link nobody could ever open the account again.
        if (player.Links.Count == 1)
            throw new Refusal(ErrorCodes.LastLink);
        return player with { Links = player.Links.Remove(link) };
    });

    public override Task<GetLinksForUserResponse> GetLinksForUser(GetLinksForUserRequest request, ServerCallContext call)
    {
        // Logins aren't recorded per link: all show the player's PlayedAt, which stays unset while
        // that is null.
        var player = call.State();
        return Task.FromResult(new GetLinksForUserResponse
        {
            DisplayName = player.Name,
            InfoLinks =
            {
                player.Links.Select(link =>
                    new InfoLink
                    {
                        AuthKey = link.Key, CreatedAt = link.CreatedAt.ToTimestamp(), LoggedInAt = player.PlayedAt?.ToTimestamp(),
                    }),
            },
        });
    }

    // No identity provider vouches for anybody on a desktop.
    [AllowAnonymous]
    public override Task<LoginWithOIDCResponse> LoginWithOIDC(LoginWithOIDCRequest request, ServerCallContext call) =>
        throw new Refusal(ErrorCodes.IdentityTokenInvalid);

    public override Task<Empty> CreateLinkWithOIDC(CreateLinkWithOIDCRequest request, ServerCallContext call) =>
        throw new Refusal(ErrorCodes.IdentityTokenInvalid);

    [AllowAnonymous]
    public override Task<Empty> Ping(PingRequest request, ServerCallContext call) => Task.FromResult(new Empty());

    /// <summary>
    /// The link of a device secret. Any long secret will do: a device may hold one from before the backend's folder was emptied.
    /// </summary>
    static string LinkOf(string secret) => Encoding.UTF8.GetByteCount(secret) is >= SecretBytes and <= 512
        ? "device:" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)))
        : throw new Refusal(ErrorCodes.SecretInvalid, StatusCode.InvalidArgument);
}

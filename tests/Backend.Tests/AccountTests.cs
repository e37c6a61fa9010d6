/*
 * Runs the account calls over gRPC against a backend that each test starts for itself, with a
 * clock that the test moves. A client sends the token it was last signed in with, so SignIn
 * decides for whom the following calls speak. Refused.With expects a call to fail with the given
 * code, and these codes are part of what is tested. Creating, logging in and refreshing go by a
 * secret or a refresh token; the calls about links and deletion need the access token.
 */
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Getting in, staying in and leaving.</summary>
public sealed class AccountTests
{
    const string Secret = "a-secret-of-a-device-that-is-long-enough";

    [Fact]
    public async Task One_secret_opens_several_accounts()
    {
        await using var backend = await TestBackend.Start();
        using var client = new TestClient(backend.Running.GrpcPort);
        // Logging in does not create an account: an unknown secret is refused.
        await Refused.With("connection_not_found", async () => await client.Auth.LoginAsync(new() { AuthSecret = Secret }));

        var first = await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret });
        // The second in between gives the accounts different creation times, as accounts[1] is
        // taken for the second one below.
        backend.Time.Advance(TimeSpan.FromSeconds(1));
        var second = await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret });
        client.SignIn(second.AccessToken);
        await new ProfileService.ProfileServiceClient(client.Calls).SetDisplayNameAsync(new() { DisplayName = "Zoë" });

        // Everything after this must come from storage. The client is made anew because it is
        // bound to the port of the backend that has ended.
        await backend.StartAgain();
        using var later = new TestClient(backend.Running.GrpcPort);
        var accounts = (await later.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens;
        Assert.Equal(2, accounts.Count);
        later.SignIn(accounts[1].AccessToken);
        var links = await later.Auth.GetLinksForUserAsync(new());
        Assert.Equal("Zoë", links.DisplayName);
        // The text of a message holds all its fields, so this covers every place where the secret
        // could turn up.
        Assert.DoesNotContain(Secret, links.ToString());

        // One account goes; the other stays, and so does its session.
        await later.Auth.DeleteAccountAsync(new());
        // A repeated deletion succeeds, so a client that missed the first answer can ask again.
        // Other calls with the same token are refused with account_deleted.
        await later.Auth.DeleteAccountAsync(new());
        await Refused.With("account_deleted", async () => await later.Auth.GetLinksForUserAsync(new()));
        Assert.Single((await later.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens);
        // This refresh token was given out before the restart and before the other account was
        // deleted, and it must outlive both.
        later.SignIn((await later.Auth.RefreshAsync(new() { RefreshToken = first.RefreshToken })).AccessToken);
        await later.Auth.GetLinksForUserAsync(new());
    }

    [Fact]
    public async Task Tokens_expire_and_are_renewed()
    {
        await using var backend = await TestBackend.Start();
        using var client = new TestClient(backend.Running.GrpcPort);
        var account = await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret });
        client.SignIn(account.AccessToken);
        // Three days are more than an access token lasts but less than a refresh token does. The
        // code for an expired token differs from the one for an invalid token, so a client can
        // tell when refreshing will help.
        backend.Time.Advance(TimeSpan.FromDays(3));
        await Refused.With("auth_token_expired", async () => await client.Auth.GetLinksForUserAsync(new()));
        client.SignIn((await client.Auth.RefreshAsync(new() { RefreshToken = account.RefreshToken })).AccessToken);
        await client.Auth.GetLinksForUserAsync(new());
    }

    [Fact]
    public async Task Forged_tokens_open_nothing()
    {
        await using var backend = await TestBackend.Start();
        using var client = new TestClient(backend.Running.GrpcPort);
        using var other = await backend.NewPlayer();
        var account = await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret });
        // A token has three parts between dots: header, content and signature.
        var parts = account.AccessToken.Split('.');
        // This is the header of a token that claims to need no signature; such tokens are written
        // in base64 without the padding at the end.
        var unsigned = Convert.ToBase64String("""{"alg":"none"}"""u8).TrimEnd('=');
        // The list goes from texts that are no token at all, over missing parts, to well-formed
        // tokens that do not fit together: the content of another player under this player's
        // signature, a signature with other last characters, and a refresh token where an access
        // token belongs.
        foreach (var token in new[]
        {
            "", "x", "..", "a.b.c", $"{parts[0]}.", $"{parts[0]}.{parts[1]}.", $"{unsigned}.{parts[1]}.",
            $"{parts[0]}.{other.Token.Split('.')[1]}.{parts[2]}",
            $"{parts[0]}.{parts[1]}.{parts[2][..^4]}AAAA", account.RefreshToken, new string('a', 7000),
        })
        {
            client.SignIn(token);
            await Refused.With("auth_token_invalid", async () => await client.Auth.GetLinksForUserAsync(new()));
        }
        // The exchange fails in the other direction too: an access token does not renew a session.
        await Refused.With("invalid_refresh_token", async () =>
            await client.Auth.RefreshAsync(new() { RefreshToken = account.AccessToken }));
    }

    [Fact]
    public async Task A_repeated_creation_makes_one_account()
    {
        await using var backend = await TestBackend.Start();
        using var client = new TestClient(backend.Running.GrpcPort);
        // The request id is what makes the five calls one. Without it, each creation with the same
        // secret would make a further account, as in One_secret_opens_several_accounts.
        client.Headers["zqv-request-id"] = "one";
        // The calls run at the same time, so a repeat may arrive while the first is still at work.
        // WhenAll throws if one fails, so each caller must get an answer.
        await Task.WhenAll(Enumerable.Range(0, 5).Select(_ => client.Auth.CreateAccountAsync(new() { AuthSecret = Secret }).ResponseAsync));
        Assert.Single((await client.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens);
    }

    [Fact]
    public async Task The_last_link_stays()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var first = Assert.Single((await client.Auth.GetLinksForUserAsync(new())).InfoLinks).AuthKey;
        await Refused.With("account_link_last", async () => await client.Auth.DeleteLinkAsync(new() { AuthKey = first }));

        // The order matters: the old link may go only once there is another. The login at the end
        // shows that the new secret opens the account by itself.
        await client.Auth.CreateLinkWithSecretAsync(new() { AuthSecret = Secret });
        await client.Auth.DeleteLinkAsync(new() { AuthKey = first });
        Assert.Single((await client.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens);
    }

    [Fact]
    public async Task An_account_takes_twenty_links()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        // A new player has one link already, so the count starts at 1. Nineteen secrets, ending in
        // 1 to 19, bring it to twenty.
        for (var links = 1; links < 20; links++)
            await client.Auth.CreateLinkWithSecretAsync(new() { AuthSecret = Secret + links });
        // The secret without a number has not been linked yet, so it would be the twenty-first.
        await Refused.With("account_links_full", async () => await client.Auth.CreateLinkWithSecretAsync(new() { AuthSecret = Secret }));
        // One that is there already is no further one.
        await client.Auth.CreateLinkWithSecretAsync(new() { AuthSecret = Secret + 1 });
    }
}

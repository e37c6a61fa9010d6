/*
 * Logs in against a decorated IAuthApi that records each secret it is shown and accepts just one.
 * The test stores three secrets, two for the default cluster and one for another, and compares
 * what was shown before and after the cluster changes.
 */
using System.Reactive.Linq;
using System.Reflection;
using Autofac;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>Which secrets a backend is shown, and what becomes of its answers.</summary>
public sealed class AccountTests
{
    readonly List<string> _shown = [];

    [Fact]
    public void A_secret_is_shown_only_to_its_own_backend_and_one_that_opens_nothing_hides_no_other()
    {
        using var game = new TestGame(
            replace: services => services.RegisterDecorator<IAuthApi>((_, _, _) => Backend()),
            configuration: """{"clusters":{"other":{"host":"127.0.0.1","port":1}}}""");
        var data = game.Get<ILocalGameDataService>();
        game.First(data.Load());
        data.AddSecret("of another backend", "other");
        data.AddSecret("opens an account");
        data.AddSecret("opens nothing");

        Assert.Equal("real", Assert.Single(game.First(game.Get<IProfileService>().Login())).RefreshToken);
        // The newest secret is tried first; its empty answer doesn't end the login, which goes on
        // to the older one.
        Assert.Equal(["opens nothing", "opens an account"], _shown);
        _shown.Clear();
        data.SetCluster("other");
        Assert.Throws<InvalidRefreshToken>(() => game.First(game.Get<IProfileService>().Login()));
        Assert.Equal(["of another backend"], _shown);
    }

    /// <summary>
    /// Answers a call to any method alike, taking its first argument as the secret, so only methods
    /// that take a string first and return a LoginResponse fit.
    /// </summary>
    IAuthApi Backend()
    {
        var proxy = DispatchProxy.Create<IAuthApi, Interception.Proxy>();
        ((Interception.Proxy)(object)proxy).Call = (_, arguments) =>
        {
            var secret = (string)arguments![0]!;
            _shown.Add(secret);
            return Observable.Return(new LoginResponse
            {
                RefreshTokens = { secret == "opens an account" ? [new RefreshTokens { RefreshToken = "real" }] : Array.Empty<RefreshTokens>() },
            });
        };
        return proxy;
    }
}

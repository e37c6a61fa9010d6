/*
 * Plays the start with two things replaced: the platform's sign-in, and what the backend says
 * about identities. Platform only remembers whether somebody is logged in. Backend answers
 * LoginWithOIDC from _opened, notes the calls of CreateLinkWithOIDC in _linked and passes all else
 * to the real API. These three belong to the test and not to a game, so they outlast a restart on
 * the same folder, and a test changes them to steer what the game meets next.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reflection;
using Autofac;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Engine.Localisation;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Xunit;

namespace Fieldmark.Game.Tests.Start;

/// <summary>The start on a machine with a platform to sign in with, whose word for the player a backend takes.</summary>
public sealed class PlatformSignInTests : IDisposable
{
    const string Connect = "Connect";

    readonly TemporaryFolder _machine = new();
    readonly Platform _platform = new();
    /// <summary>
    /// The accounts that the platform's identity opens. While it is empty, the identity belongs to
    /// nobody and the game is expected to link it.
    /// </summary>
    readonly List<RefreshTokens> _opened = [];
    /// <summary>
    /// Identities in the order in which they were linked, repeated ones included, so that a test
    /// sees how often it happened.
    /// </summary>
    readonly List<string> _linked = [];

    public void Dispose() => _machine.Dispose();

    [Fact]
    public void An_account_of_the_platform_comes_to_this_device_and_stays_without_the_platform()
    {
        string player;
        using (var game = Play())
        {
            const string elsewhere = "the secret of another device, long enough";
            game.StepUntil(() => game.Shows(Connect));
            // Made through the API, past the game's own start, so the device has not stored this
            // secret and the account can come to it through the platform alone.
            game.First(game.Get<IAuthApi>().CreateAccount(elsewhere));
            _opened.AddRange(game.First(game.Get<IAuthApi>().Login(elsewhere)).RefreshTokens);
            game.Tap(Connect);
            game.Step(0.5);
            game.Tap(Name(game, _opened[0]));
            player = Arrive(game);
            Assert.True(game.Get<ILocalGameDataService>().AutoLoginToPlatform);
        }
        // With no accounts to open and no platform, what the device itself has kept is the one way
        // back to the player.
        _opened.Clear();
        _platform.Available = false;
        using var later = Play();
        Assert.Equal(player, Arrive(later));
        // The identity opened an account already, so there was nothing to link in either game.
        Assert.Empty(_linked);
    }

    [Fact]
    public void A_platform_that_opens_nothing_is_linked_to_the_account_that_the_player_makes_or_picks()
    {
        using var game = Play();
        game.Tap(Connect);
        var player = Arrive(game);
        Assert.Equal(["identity"], _linked);

        // Somebody who has signed out of the platform comes back.
        _platform.Logout();
        // Logging out alone would not do: with this flag left on, the start might sign in by
        // itself, and there would be no Connect to tap.
        game.Get<ILocalGameDataService>().AutoLoginToPlatform = false;
        game.Get<INavigationService>().PushState("/init", new Parameters { { "forceAccountPicking", true } });
        game.StepUntil(() => game.Shows("Your accounts"));
        game.Step(0.5);
        game.Tap(game.Seen<Popup>().Single().CloseButton);
        game.Tap(Connect);
        game.Tap("OK");
        game.Tap("Choose your account");
        game.Step(0.5);
        game.Tap(game.First(game.Get<IProfileService>().PlayerProfile).DisplayName);
        Assert.Equal(player, Arrive(game));
        // The first entry is from the account that was made, the second from picking it again
        // after signing in anew.
        Assert.Equal(["identity", "identity"], _linked);
    }

    /// <summary>
    /// Both replacements take effect as the game is composed. Backend is a decorator because it
    /// needs the real API behind it.
    /// </summary>
    TestGame Play() => TestGame.Play(_machine.Path, replace: services =>
    {
        services.RegisterInstance<IPlatformLoginService>(_platform);
        services.RegisterDecorator<IAuthApi>((_, _, api) => Backend.Behind(api, this));
    });

    static string Name(TestGame game, RefreshTokens account) =>
        game.First(game.Get<IAuthApi>().GetLinksForUser(account.AccessToken)).DisplayName;

    static string Arrive(TestGame game)
    {
        game.StepUntil(() => game.IsHome, "The home screen");
        return game.First(game.Get<IProfileService>().PlayerId);
    }

    sealed class Platform : IPlatformLoginService
    {
        /// <summary>
        /// A BehaviorSubject hands its present value to whoever subscribes, so a second game learns
        /// at once what the first one left.
        /// </summary>
        readonly BehaviorSubject<bool> _loggedIn = new(false);

        public string ID => "league";
        public bool Available { get; set; } = true;
        public bool CanLogout => true;
        public IObservable<bool> LoggedIn => _loggedIn;
        public bool AwaitingLogin => false;
        /// <summary>
        /// There is an identity only while somebody is logged in; its "identity" is the text that
        /// turns up in _linked.
        /// </summary>
        public AccountToken? IdToken => _loggedIn.Value ? new(ID, "identity") : null;
        public void Login(bool silent) => _loggedIn.OnNext(true);
        public void Logout() => _loggedIn.OnNext(false);
        public LocalizedString GetName() => "account.connect";
        public string GetPlatformIcon() => "trophy";
    }

    /// <summary>The real backend, but for what it says about identities.</summary>
    public class Backend : DispatchProxy
    {
        /// <summary>
        /// DispatchProxy.Create builds the instance without arguments, so this and _test are null
        /// until Behind has set them.
        /// </summary>
        IAuthApi _api = null!;
        PlatformSignInTests _test = null!;

        public static IAuthApi Behind(IAuthApi api, PlatformSignInTests test)
        {
            var proxy = Create<IAuthApi, Backend>();
            ((Backend)(object)proxy)._api = api;
            ((Backend)(object)proxy)._test = test;
            return proxy;
        }

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            switch (method!.Name)
            {
                case nameof(IAuthApi.LoginWithOIDC):
                    // The accounts are added to the response at the time of the call, so a test
                    // may fill or clear _opened while a game runs.
                    return Observable.Return(new LoginWithOIDCResponse { RefreshTokens = { _test._opened } });
                case nameof(IAuthApi.CreateLinkWithOIDC):
                    _test._linked.Add((string)arguments![0]!);
                    return Observable.Return(Unit.Default);
                default:
                    // Without DoNotWrapExceptions, a failure of the real API would arrive as a
                    // TargetInvocationException and the game would not recognise it.
                    return method.Invoke(_api, BindingFlags.DoNotWrapExceptions, null, arguments, null);
            }
        }
    }
}

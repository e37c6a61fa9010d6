/*
 * Links a platform account in the settings and disconnects it again, with a platform whose login
 * succeeds at once. Play starts a game with that Platform and opens the settings, and Connect
 * presses its button. For the happy path AcceptingProfile is laid over the profile service and
 * answers the calls about linking itself; without it the local backend refuses the platform's
 * token.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reflection;
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Platform.SignIn;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Engine.Localisation;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>
/// Links the account to a platform in the settings, and takes the link away again. The local backend accepts no platform.
/// </summary>
public sealed class AccountLinkTests
{
    readonly Platform _platform = new();

    [Fact]
    public void A_platform_opens_the_account_until_it_is_disconnected()
    {
        using var game = Play(services => services.RegisterDecorator<IProfileService>((_, _, service) => AcceptingProfile.Over(service)));
        Connect(game);
        game.StepUntil(() => game.Shows("Connected"));
        Assert.True(Get(game).AutoLoginToPlatform);
        game.SavePicture("journey-platform");
        game.Tap("Connected");
        game.StepUntil(() => !game.Shows("Connected"));
        Assert.False(Get(game).AutoLoginToPlatform);
        // Disconnecting has to log out of the platform too, not just forget the link.
        Assert.False(_platform.IsIn.Value);
    }

    [Fact]
    public void A_platform_whose_word_is_never_accepted_is_asked_twice_and_not_taken_for_linked()
    {
        using var game = Play();
        game.Expect("invalid_id_token");
        Connect(game);
        game.StepUntil(() => game.Shows("That sign-in didn’t work"));
        // The second login is the one that follows the refusal of the first token.
        Assert.Equal(2, _platform.Logins);
        Assert.False(Get(game).AutoLoginToPlatform);
    }

    /// <summary>The button bears the platform's name, which is one of the game's own texts here.</summary>
    static void Connect(TestGame game) => game.Tap(game.Seen<PlatformLoginButtonViewModel>().Single());

    static ILocalGameDataService Get(TestGame game) => game.Get<ILocalGameDataService>();

    /// <summary>
    /// Leaves the game with the settings open as a dialog over the home screen. The caller owns the
    /// game and has to dispose of it.
    /// </summary>
    TestGame Play(Action<ContainerBuilder>? replace = null)
    {
        var game = TestGame.Play(replace: services =>
        {
            services.RegisterInstance<IPlatformLoginService>(_platform);
            replace?.Invoke(services);
        });
        game.Tap("Kick off");
        game.StepUntil(() => game.IsHome);
        game.Get<INavigationService>().PushState("/frontend/options", new Parameters { { "Dialog", true } });
        game.StepUntil(() => game.Shows("Settings"));
        game.Step(0.5);
        return game;
    }

    /// <summary>The real service, as if the backend knew the platform.</summary>
    class AcceptingProfile : DispatchProxy
    {
        /// <summary>
        /// A BehaviorSubject gives its present value to whoever subscribes, so the settings learn
        /// at once that nothing is linked yet.
        /// </summary>
        readonly BehaviorSubject<bool> _isLinked = new(false);
        IProfileService _service = null!;

        public static IProfileService Over(IProfileService service)
        {
            // DispatchProxy creates the object through a constructor without parameters, so the
            // real service can only be put in afterwards, before the first call.
            var proxy = Create<IProfileService, AcceptingProfile>();
            ((AcceptingProfile)(object)proxy)._service = service;
            return proxy;
        }

        /// <summary>
        /// Calls that aren't about linking go on to the real service. DoNotWrapExceptions lets its
        /// exceptions through as they were thrown, not inside a TargetInvocationException. The
        /// empty array of tokens says that no other account belongs to the platform.
        /// </summary>
        protected override object? Invoke(MethodInfo? method, object?[]? arguments) => method!.Name switch
        {
            nameof(IProfileService.IsConnectedToAccount) => _isLinked,
            nameof(IProfileService.LinkPlatform) => Link(true),
            nameof(IProfileService.UnlinkPlatform) => Link(false),
            nameof(IProfileService.PlatformLogin) or nameof(IProfileService.GetUsersForLink) => Observable.Return<RefreshTokens[]>([]),
            _ => method.Invoke(_service, BindingFlags.DoNotWrapExceptions, null, arguments, null),
        };

        /// <summary>
        /// The link changes when somebody subscribes, not when the method is called, and it changes
        /// before the answer arrives.
        /// </summary>
        IObservable<Unit> Link(bool isLinked) => Observable.Defer(() =>
        {
            _isLinked.OnNext(isLinked);
            return Observable.Return(Unit.Default);
        });
    }

    sealed class Platform : IPlatformLoginService
    {
        public BehaviorSubject<bool> IsIn { get; } = new(false);

        public int Logins { get; private set; }

        public string ID => "playcentre";

        public bool Available => true;

        public bool CanLogout => true;

        public IObservable<bool> LoggedIn => IsIn;

        public bool AwaitingLogin => false;

        /// <summary>
        /// There is a token only while the platform is logged in, so Logout takes it away as well.
        /// </summary>
        public AccountToken? IdToken => IsIn.Value ? new(ID, "somebody") : null;

        public void Login(bool silent)
        {
            // A silent attempt neither logs in nor counts, so Logins holds just the attempts that
            // the player would see.
            if (silent)
                return;
            Logins++;
            IsIn.OnNext(true);
        }

        public void Logout() => IsIn.OnNext(false);

        public LocalizedString GetName() => "settings.title";

        public string GetPlatformIcon() => "link";
    }
}

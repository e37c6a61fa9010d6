/*
 * Checks how the sign-in service turns a platform's answers into a login state, a token, reported
 * errors and a limit on silent attempts. The nested Platform replaces the real one and answers
 * only when a test completes its task, so a test can hold a sign-in open, finish it with a chosen
 * status, or never finish it. Login runs one whole attempt; the constructor collects the error
 * codes that the player would be told.
 */
using Autofac;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Platform.SignIn;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Engine.Localisation;
using Fieldmark.Game.Tests.PlayerState;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Platform;

/// <summary>What becomes of a sign-in with a platform, whatever that answers.</summary>
public sealed class PlatformLoginTests : IDisposable
{
    sealed class Platform : IGamesPlatform
    {
        /// <summary>
        /// A completion source can be completed only once, so each attempt needs a new one, set
        /// before the service calls Authenticate.
        /// </summary>
        public TaskCompletionSource<SignInStatus> Answer { get; set; } = new();

        /// <summary>
        /// Counted before the answer is awaited, so it tells how often the service really asked,
        /// whether or not an answer came.
        /// </summary>
        public int Attempts { get; private set; }

        public string Id => "platform";

        public bool IsAvailable => true;

        public LocalizedString Name => "account.connect";

        public string Icon => "link";

        public string? IdToken { get; private set; }

        public async Task<SignInStatus> Authenticate(bool isInteractive)
        {
            Attempts++;
            var status = await Answer.Task;
            // Any status but success also clears a token from an earlier sign-in.
            IdToken = status == SignInStatus.Success ? "token" : null;
            return status;
        }

        public void SignOut() => IdToken = null;
    }

    readonly Platform _platform = new();
    /// <summary>
    /// Stands still unless a test advances it, so a sign-in cannot time out by accident.
    /// </summary>
    readonly FakeTimeProvider _clock = new();
    readonly TestGame _game;
    readonly List<string?> _errors = [];

    public PlatformLoginTests()
    {
        _game = new TestGame(timeProvider: _clock, replace: services => services.RegisterInstance<IGamesPlatform>(_platform));
        _game.First(_game.Get<ILocalGameDataService>().Load());
        // Subscribed after loading, so the list holds only what is reported from then on.
        _game.Get<IErrorService>().ReportedError.Subscribe(error => _errors.Add(error.Code));
    }

    public void Dispose() => _game.Dispose();

    IPlatformLoginService Service => _game.Get<IPlatformLoginService>();

    /// <summary>
    /// The order matters: a new answer, the call inside the game, the status, then steps until the
    /// service is done. If the service does not ask the platform at all, the answer goes unused and
    /// the wait ends at once.
    /// </summary>
    void Login(bool silent, SignInStatus status)
    {
        _platform.Answer = new();
        _game.Inside(() =>
        {
            Service.Login(silent);
            return 0;
        });
        _platform.Answer.SetResult(status);
        _game.StepUntil(() => !Service.AwaitingLogin);
    }

    /// <summary>
    /// Success and UiSignInRequired tell the player nothing, the latter without logging in.
    /// NetworkError has no code of its own and is told as an unknown error.
    /// </summary>
    [Theory]
    [InlineData(SignInStatus.Success, null)]
    [InlineData(SignInStatus.UiSignInRequired, null)]
    [InlineData(SignInStatus.Canceled, "platform_login_cancelled")]
    [InlineData(SignInStatus.DeveloperError, "platform_login_developer_error")]
    [InlineData(SignInStatus.Failed, "platform_login_failed")]
    [InlineData(SignInStatus.NetworkError, "platform_login_unknown_error")]
    public void Each_answer_is_told_in_its_own_words(SignInStatus status, string? error)
    {
        Login(silent: false, status);
        Assert.Equal(error == null ? [] : [error], _errors);
        Assert.Equal(status == SignInStatus.Success, Service.Now(service => service.LoggedIn));
        Assert.Equal(status == SignInStatus.Success ? new AccountToken("platform", "token") : null, Service.IdToken);
    }

    [Fact]
    public void A_key_names_who_vouches_for_the_player_before_its_first_colon()
    {
        // The first part names the provider, the second ends at the next colon, and the whole key
        // is kept beside them. A key without a colon is refused.
        Assert.Equal(new AuthKey("platform", "some", "platform:some:body"), PlatformLoginUtils.GetAuthKey("platform:some:body"));
        Assert.Equal("invalid_auth_key", Assert.Throws<InvalidAuthKey>(() => PlatformLoginUtils.GetAuthKey("platform")).ErrorCode);
    }

    [Fact]
    public void Silent_attempts_end_after_the_third_until_the_player_signs_in()
    {
        for (var i = 0; i < 5; i++)
            Login(silent: true, SignInStatus.UiSignInRequired);
        // Five silent logins reach the platform three times. The sign-in by the player is the
        // fourth, the refused login adds none, and the silent one after logging out is the fifth,
        // which shows that a success lifts the limit.
        Assert.Equal(3, _platform.Attempts);
        Login(silent: false, SignInStatus.Success);
        Assert.Throws<PlatformLoginAlreadyAuthenticated>(() => Service.Login(silent: true));
        Service.Logout();
        Assert.Null(Service.IdToken);
        Login(silent: true, SignInStatus.Success);
        Assert.Equal(5, _platform.Attempts);
    }

    [Fact]
    public void A_platform_that_never_answers_does_not_hold_up_the_start()
    {
        _game.Inside(() =>
        {
            Service.Login(silent: true);
            return 0;
        });
        // A second login during an open one is refused and leaves the first waiting.
        Assert.Throws<PlatformLoginInProgress>(() => Service.Login(silent: true));
        // Takes the clock past the service's time limit. Giving up is logged once but not told to
        // the player, who did not ask for this attempt.
        _clock.Advance(TimeSpan.FromSeconds(11));
        _game.StepUntil(() => !Service.AwaitingLogin);
        Assert.Empty(_errors);
        Assert.Single(_game.Log.Errors);
    }
}

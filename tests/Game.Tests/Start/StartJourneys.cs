/*
 * Plays the way from the first picture to the home screen, mostly as several starts on one folder,
 * which is how a device finds its player again. Play starts a game, and Arrive waits for the home
 * screen and answers with the player's id; comparing these ids tells whether the same account came
 * back or another was made. Secrets shows what the device has kept to sign in with. Steps that
 * fail are put over the real services with Failing, and the last journey runs a backend that it
 * starts and stops itself.
 */
using System.Net;
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine.Widgets;
using Newtonsoft.Json;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Start;

/// <summary>From the first picture into the game, as players come.</summary>
public sealed class StartJourneys : IDisposable
{
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    [Fact]
    public void A_new_player_only_has_to_begin_and_later_nothing_at_all()
    {
        string player;
        using (var first = Play())
        {
            first.StepUntil(() => first.Shows("Kick off"));
            first.Step(0.5);
            first.SavePicture("journey-start-begin");
            first.Tap("Kick off");
            player = Arrive(first);
            first.Step(1);
            first.SavePicture("journey-start-home");
            // Something besides the account that must still be there after the restart, checked at
            // the end.
            first.Get<IFtueAnalyticsDataService>().ViewedStore = true;
        }
        using var second = Play();
        var wasAsked = false;
        // Asked at each look and remembered, so a button that shows only for a moment on the way
        // home counts as well. Being asked also ends the wait.
        second.StepUntil(() => (wasAsked |= second.Shows("Kick off") || second.Shows("Choose your account")) || second.IsHome);
        Assert.False(wasAsked);
        Assert.Equal(player, Arrive(second));
        Assert.True(second.Get<IFtueAnalyticsDataService>().ViewedStore);
    }

    [Fact]
    public void A_new_player_is_named_in_his_language()
    {
        using var game = Play();
        game.StepUntil(() => game.Shows("Kick off"));
        // The language changes before the account exists, since the name is given when it is made.
        // The button is then found by its German text.
        game.Runtime.Texts.Selected = game.Runtime.Texts.Find("de");
        game.Tap("Anstoß");
        Arrive(game);
        Assert.StartsWith("Spieler ", game.First(game.Get<IProfileService>().PlayerProfile).DisplayName);
    }

    [Fact]
    public void The_splash_becomes_the_start_screen_without_a_flicker()
    {
        using var game = Play();
        game.StepUntil(() => game.Shows("Football cards, played on grass"));
        var splash = Picture();
        var frames = 0;
        // The comparison sits in the condition, so it is repeated at each look and not just made
        // on the last picture.
        game.StepUntil(() =>
        {
            Assert.Equal(splash, Picture());
            frames++;
            return game.Shows("Kick off");
        });
        // A start that was over after a few looks would have compared next to nothing.
        Assert.True(frames >= 20);

        // All but the bar and the buttons below the name of the game.
        byte[] Picture()
        {
            using var picture = game.Runtime.Capture(0.1f);
            using var pixels = picture.PeekPixels();
            // Keeps the upper 154 rows of a picture at a tenth of the size. They are copied, as
            // the span points into pixels that are released on return.
            return pixels.GetPixelSpan()[..(pixels.RowBytes * 154)].ToArray();
        }
    }

    [Fact]
    public void Whoever_begins_in_two_windows_has_one_account()
    {
        using var game = Play();
        game.See("Kick off");
        // The second window opens before there is an account, and so shows the button too. Its
        // press comes after the first has made one, and must find that instead of making another.
        using var second = game.PlayTwice();
        second.See("Kick off");
        game.Tap("Kick off");
        var player = Arrive(game);
        second.Tap("Kick off");
        Assert.Equal(player, Arrive(second));
    }

    [Fact]
    public void Two_accounts_behind_one_secret_are_offered_once_and_one_survives_the_other()
    {
        string first, second;
        using (var game = Play())
        {
            game.Tap("Kick off");
            first = Arrive(game);
            // Another device has the same secret, and a second player there.
            game.First(game.Get<IAuthApi>().CreateAccount(Secrets(game)[0]));
        }
        using (var game = Play())
        {
            // There is one "Since" for each account, so two of them mean that the list is
            // complete.
            game.StepUntil(() =>
                game.Shows("Your accounts") && game.Texts.Count(text => text.StartsWith("Since ", StringComparison.Ordinal)) == 2);
            // Nobody has played with the new one yet.
            Assert.Single(game.Texts, text => text.StartsWith("Last played ", StringComparison.Ordinal));
            // While the player looks at them, nobody is signed in to any of them.
            Assert.Null(game.First(game.Get<IRequestAuthentication>().AuthTokenChanged));
            game.Step(0.5);
            game.SavePicture("journey-start-accounts");
            Assert.Single(game.Texts, text => text == "!");
            // The badge marks one account. The tap lands 300 to the right of its middle, on the
            // entry rather than on the mark, and the player who arrives must not be the first one.
            var badge = game.Runtime.Scenes.FindAll<Label>()
                .Single(label => label.Text == "!" && label.Object.IsActiveInScene).Object.StageRect;
            game.Tap(new SKPoint(badge.MidX + 300, badge.MidY));
            second = Arrive(game);
            Assert.NotEqual(first, second);
        }
        using (var game = Play())
        {
            // Nothing is tapped here: the account picked in the game before must have been
            // remembered.
            Assert.Equal(second, Arrive(game));
            var secret = Secrets(game)[0];
            game.First(game.Get<IProfileService>().DeleteAccount());
            // The secret has to stay, because the first account is still behind it. Removed
            // together with the second, it would take the first along.
            Assert.Equal([secret], Secrets(game));
            game.Get<INavigationService>().PushState("/init");
            // The home screen of the deleted player may still be up, so the change of player is
            // awaited before Arrive looks.
            game.StepUntil(() => game.First(game.Get<IProfileService>().PlayerId) == first);
            Assert.Equal(first, Arrive(game));
            game.First(game.Get<IProfileService>().DeleteAccount());
            // With the last account behind it gone, the secret opens nothing and must go too.
            Assert.Empty(Secrets(game));
            game.Get<INavigationService>().PushState("/init");
            game.StepUntil(() => game.Shows("Kick off"));
        }
    }

    [Fact]
    public void An_account_outlives_a_game_that_ends_the_moment_it_was_made()
    {
        string player;
        using (var game = Play())
        {
            game.Tap("Kick off");
            // Waits for the id and not for the home screen, to catch the earliest moment at which
            // there is an account to lose.
            game.StepUntil(() => game.First(game.Get<IProfileService>().PlayerId).Length > 0);
            player = game.First(game.Get<IProfileService>().PlayerId);
            // What a killed game leaves behind.
            DamagedFolder.Copy(_machine["client"], _machine["killed"]);
        }
        // The game has closed in good order by now and may have written more. Its folder gives way
        // to the copy, so the next start sees just what was on the disk at that moment.
        Directory.Delete(_machine["client"], recursive: true);
        Directory.Move(_machine["killed"], _machine["client"]);
        using var later = Play();
        Assert.Equal(player, Arrive(later));
    }

    [Fact]
    public void A_device_finds_its_account_again_behind_other_secrets()
    {
        string player;
        using (var game = Play())
        {
            game.Tap("Kick off");
            player = Arrive(game);
            // As after a start for which the machine didn't give out the key of the real one.
            game.Get<ILocalGameDataService>().AddSecret("a secret that opens nothing, but might have");
        }
        // Both the real secret and the useless one are there, and the start must get past the
        // latter.
        using (var game = Play())
        {
            Assert.Equal(player, Arrive(game));
            // Copied first, because removing secrets changes what is being gone through.
            foreach (var secret in Secrets(game).ToArray())
                game.Get<ILocalGameDataService>().RemoveSecret(secret);
            game.Get<ILocalGameDataService>().AddSecret("useless");
        }
        using (var game = Play().Expect("invalid_auth_secret"))
        {
            game.StepUntil(() => game.Shows("This device isn’t known"));
            game.Tap("Carry on");
            game.Tap("Kick off");
            Assert.NotEqual(player, Arrive(game));
        }
    }

    /// <summary>Each step of the start, and what the player reads when it fails.</summary>
    public static TheoryData<string, string, Action<ContainerBuilder>> FailingSteps => new()
    {
        { "That one got past us", "Carry on", FailingOn<ILocalGameDataService>("Load", new IOException("The disk is gone.")) },
        {
            "Some kit is missing",
            "Try again",
            FailingOn<IAssetDownloadService>("CheckForRequiredUpdates", new IOException("The list is damaged."), times: 2)
        },
        { "Please sign in again", "Carry on", FailingOn<IAuthApi>("Login", new InvalidRefreshToken("There are no tokens.")) },
        {
            "This device isn’t known",
            "Carry on",
            FailingOn<IAuthApi>("Login", new RequestException("Refused") { ErrorCode = "invalid_auth_secret" })
        },
        {
            "That one got past us",
            "Carry on",
            FailingOn<IAuthApi>("CreateAuthSecret", new RequestException("Refused") { ErrorCode = "unheard_of" })
        },
        {
            "That one got past us",
            "Carry on",
            FailingOn<IAuthApi>("CreateAccount", new RequestException("Refused") { ErrorCode = "unheard_of" })
        },
        {
            "Mowing the pitch",
            "Start again",
            FailingOn<ISeasonsService>("get_ActiveOrPreviousSeason", new ClientException("generic_maintenance_mode", "There is no season."))
        },
        // Whatever may only be a bad line is tried again without a word.
        { "", "", FailingOn<IAuthApi>("Login", new RequestException("Unreachable") { ErrorCode = "network_error" }) },
        { "", "", FailingOn<IAdvertisingApi>("GetConfig", new RequestException("Refused") { ErrorCode = "unheard_of" }) },
    };

    /// <summary>
    /// An empty title means that nothing must be told: the test then goes straight to waiting for
    /// the home screen. With a title, the message has to appear and its button has to lead on.
    /// "CheckForRequiredUpdates" fails twice, the others once, before the real service answers.
    /// </summary>
    [Theory]
    [MemberData(nameof(FailingSteps))]
    public void A_step_that_fails_once_is_told_and_tried_again(string title, string button, Action<ContainerBuilder> fail)
    {
        using var game = TestGame.Play(_machine.Path, replace: fail);
        game.Expect("Exception");
        if (title.Length > 0)
        {
            // Some steps fail before the first button and some, like CreateAccount, after it.
            // Begin therefore presses "Kick off" whenever it turns up, but looks for its end
            // first, so a message that is already there is not passed over.
            Begin(() => game.Shows(title), $"\"{title}\"");
            game.Tap(button);
        }
        // Trying again may lead back to the first button, so the same help is needed once more.
        Begin(() => game.IsHome, "The home screen");
        Arrive(game);

        void Begin(Func<bool> end, string what) => game.StepUntil(() =>
        {
            if (end())
                return true;
            if (game.Shows("Kick off"))
            {
                game.Tap("Kick off");
                // Another press would land on whatever has taken the button's place.
                game.StepUntil(() => !game.Shows("Kick off"));
            }
            return false;
        }, what);
    }

    /// <summary>
    /// The operation is compared with the method's name, so a property is written as its getter,
    /// like "get_ActiveOrPreviousSeason". It must return an IObservable of something, as Failing
    /// takes the type of its error stream from there.
    /// </summary>
    static Action<ContainerBuilder> FailingOn<T>(string operation, Exception failure, int times = 1) where T : class =>
        builder => Failing<T>.Register(builder, operation, failure, times);

    [Fact]
    public void A_game_without_a_backend_says_so_and_goes_on_as_soon_as_there_is_one()
    {
        // On an address of its own no other test's backend takes the ports while they are free. macOS has only one.
        var host = OperatingSystem.IsMacOS() ? "127.0.0.1" : $"127.0.0.{Random.Shared.Next(2, 255)}";
        // Started just to learn which ports it gets, then stopped, so that the game is given an
        // address where nobody answers. The journey relies on the next backend listening there
        // again.
        var backend = Start();
        var local = new { host, port = backend.GrpcPort, updatesUrl = $"http://{host}:{backend.FilePort}/" };
        Stop(backend);
        var clock = new FastClock(20);
        using var game = new TestGame(
            _machine["client"], clock, null, "/init", JsonConvert.SerializeObject(new { clusters = new { local } }));
        game.StepUntil(() => game.Shows("Reconnecting"));
        game.Step(0.5);
        game.SavePicture("journey-start-reconnecting");
        // The game tries for a while before it gives up, hence the higher limit and the clock that
        // runs fast until then.
        game.StepUntil(() => game.Shows("No connection"), limit: 600);
        game.Step(0.5);
        game.SavePicture("journey-start-no-connection");
        // From here on calls are to succeed, so they need their whole time.
        clock.Speed = 1;
        backend = Start();
        game.Tap("Try again");
        game.Tap("Kick off");
        Arrive(game);
        Stop(backend);

        // Task.Run keeps the disposal off the caller's synchronisation context, which Wait blocks;
        // its continuations could otherwise wait for this very thread.
        static void Stop(LocalBackend backend) => Task.Run(async () => await backend.DisposeAsync()).Wait();

        LocalBackend Start() => TestGame.StartBackend(_machine["backend"], options => options with { Address = IPAddress.Parse(host) });
    }

    TestGame Play() => TestGame.Play(_machine.Path);

    static IReadOnlyList<string> Secrets(TestGame game) => game.First(game.Get<ILocalGameDataService>().OnChanged)!.Profiles;

    /// <summary>Waits for the home screen, and answers who is there.</summary>
    static string Arrive(TestGame game)
    {
        // The home screen may be up before the profile is, so the name must be on it too. It is
        // read again at each look, which lets a name that comes late count.
        game.StepUntil(() =>
            game.IsHome && game.Shows(game.First(game.Get<IProfileService>().PlayerProfile).DisplayName), "The home screen");
        return game.First(game.Get<IProfileService>().PlayerId);
    }
}

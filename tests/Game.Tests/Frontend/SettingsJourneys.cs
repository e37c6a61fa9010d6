/*
 * Plays through the settings, gift codes, team names and the deletion of an account by tapping,
 * typing and stepping a running game until its texts and services show the result. PlayHome keeps
 * the saves in _machine, so a second game in the same test finds what the first one left. Backend
 * answers take time, which is why results are awaited with StepUntil before they are asserted.
 * Widgets numbers the controls from the top, so a new one of the same kind higher up shifts the
 * indexes used here.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Autofac;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Legal;
using Fieldmark.Game.Tests.Rewards;
using Fieldmark.Game.Tests.Start;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>What players do in the settings and the popups behind them, with the real client and the real backend.</summary>
public sealed class SettingsJourneys : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so games share this folder within a test but not
    /// between tests.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    [Fact]
    public void Settings_apply_at_once_and_outlive_the_game()
    {
        // Kept outside the first game, because the second one must show the same player.
        string player;
        using (var game = PlayHome())
        {
            player = game.First(game.Get<IProfileService>().PlayerId);
            OpenSettings(game);
            game.SavePicture("journey-settings");
            var options = game.Get<IOptionsService>();

            game.Tap(Widgets<Toggle>(game)[0]);
            Assert.False(options.MusicEnabled.Value);
            // The second slider from the top is the one for sound effects. Pressing its middle
            // should give about 50, and the range leaves room for the width of the knob and for
            // rounding.
            var line = Widgets<Slider>(game)[1].Object.StageRect;
            game.Runtime.Input.Press(0, new(line.MidX, line.MidY));
            game.Step();
            Assert.InRange(options.SfxVolume.Value, 40, 60);
            // The finger goes 50 beyond the left end while still held down, so the value has to
            // stop at 0 rather than turn negative or let go.
            game.Runtime.Input.Move(0, new(line.Left - 50, line.MidY));
            game.Step();
            Assert.Equal(0, options.SfxVolume.Value);
            game.Runtime.Input.Release(0, new(line.Left - 50, line.MidY));
            game.Step();

            // The button shows the current rate and a tap switches it, so the same button reads 30
            // afterwards.
            game.Tap("60 frames/s");
            Assert.Equal(30, game.Runtime.FrameRate.Target);
            Assert.True(game.Shows("30 frames/s"));
            Choose(game, "US dollars", "Pounds");

            // The first entry stands for no choice of one's own. It is read from the widget
            // because its text isn't fixed here; the last lines of this test choose it again and
            // find Locale null.
            Choose(game, Widgets<Dropdown>(game)[0].Options[0], "Deutsch");
            Assert.True(game.Shows("Einstellungen") && game.Shows("Pfund") && game.Shows("30 Bilder/s"));
            game.SavePicture("journey-settings-de");
            Choose(game, "Deutsch", "日本語");
            Assert.True(game.Shows("設定"));

            // A tap on the player's id copies it to the clipboard.
            game.Tap(player);
            Assert.Equal(player, game.Runtime.Device.Clipboard);
        }
        using (var game = PlayHome())
        {
            // The language was saved as Japanese, so the settings already open under their
            // Japanese title.
            OpenSettings(game, "設定");
            Assert.True(game.Shows("30フレーム") && game.Shows("ポンド") && game.Shows("日本語") && game.Shows(player));
            // Music was turned off and the second switch left alone. Likewise the first slider
            // still has 100, and the second kept the 0 it was dragged to.
            Assert.Equal([false, true], Widgets<Toggle>(game).Take(2).Select(toggle => toggle.IsOn));
            Assert.Equal([100, 0], Widgets<Slider>(game).Select(slider => slider.Value));
            Assert.Equal(30, game.Runtime.FrameRate.Target);
            Choose(game, "日本語", Widgets<Dropdown>(game)[0].Options[0]);
            Assert.Null(game.Get<IOptionsService>().Locale.Value);
            // Without a choice the game follows the device, or takes its first locale when the
            // device names none.
            Assert.Equal(game.Runtime.Texts.DeviceLocale ?? game.Runtime.Texts.Locales[0], game.Runtime.Texts.Selected);
        }
    }

    [Fact]
    public void The_backend_speaks_the_chosen_language_after_a_new_start_too()
    {
        using (var game = TestGame.AtHome(folder: _machine.Path))
        {
            // Set through the service, not the popup: what matters is that texts the shop shows
            // follow it.
            game.Get<IOptionsService>().Locale.Value = "de";
            game.Tap("Shop");
            game.See("Saisonpackung");
        }
        // This game sets no language itself. It must have read the saved one before it asks for
        // the shop, or the pack would come in another language.
        using (var game = TestGame.AtHome(folder: _machine.Path))
        {
            game.Tap("Shop");
            game.See("Saisonpackung");
        }
    }

    [Fact]
    public void Every_switch_that_is_turned_stays_so()
    {
        // One that only this test has stands for those to come.
        bool? isApplied = null;
        // Holds the states at the end of the first game, to be compared with those at the start of
        // the second.
        bool[] turned;
        using (var game = PlayWithAnother())
        {
            // The switch reports its first state during the start, before anybody touches it.
            Assert.True(isApplied);
            OpenSettings(game);
            foreach (var toggle in Widgets<Toggle>(game))
                game.Tap(toggle);
            Assert.False(isApplied);
            game.SavePicture("journey-settings-switches");
            turned = States(game);
            // Guards the comparison below: if the taps had done nothing, equal states would prove
            // nothing.
            Assert.Contains(false, turned);
        }
        // Cleared so that the second start has to call the switch itself, and a value left from
        // the first game can't pass for it.
        isApplied = null;
        using (var game = PlayWithAnother())
        {
            // The saved state wins over IsOnAtFirst, which is still true here.
            Assert.False(isApplied);
            OpenSettings(game);
            Assert.Equal(turned, States(game));
        }

        // Both games register the same name, "another", so the second can find the state the first
        // one saved.
        TestGame PlayWithAnother() => PlayHome(services =>
            services.RegisterInstance(new OptionSwitch("another", "gift", "codes.title", IsOnAtFirst: true, (_, isOn) => isApplied = isOn)));

        static bool[] States(TestGame game) => [.. Widgets<Toggle>(game).Select(toggle => toggle.IsOn)];
    }

    [Fact]
    public void A_code_waits_for_the_end_of_the_academy()
    {
        using var game = PlayHome();
        OpenSettings(game);
        game.See(game.Runtime.Texts.Get("academy.locked"));
        game.SavePicture("journey-code-locked");
        // Seeing the hint isn't enough; the button must not be there to be tapped either.
        Assert.False(game.TryTap("Redeem a code"));
    }

    [Fact]
    public void A_code_gives_its_gift_once_and_a_wrong_one_is_explained()
    {
        using var game = TestGame.AtHome();
        OpenCodes(game);
        Redeem(game, "no such code");
        game.StepUntil(() => game.Shows("This code isn’t known. Is it typed right?"));
        game.SavePicture("journey-code-refused");
        // Read after the refusal, so the gift is measured from what the player has just before the
        // good code.
        var coins = Coins(game);
        Redeem(game, "kick-off");
        // The coins must arrive and the popup must close; either may come first, so both are
        // awaited together.
        game.StepUntil(() => Coins(game) == coins + 50 && !game.Shows("Your code"));
        game.TakeRewards();
        game.Settle();
        OpenCodes(game);
        // Same code as before, written without the hyphen and in capitals. That it is refused as
        // used up shows that spelling makes no second code of it. Return sends it here, where
        // Redeem would tap the button.
        game.Write(Widgets<TextField>(game)[0], "KICKOFF");
        game.Key("Return");
        game.See("This code works only once.");
        game.Tap(Widgets<TextField>(game)[0]);
        // After this first Escape only the message has to be gone. The second one closes the popup
        // and leads back to the settings.
        Escape(game);
        game.StepUntil(() => !game.Shows("This code works only once."));
        game.Step(0.5);
        Escape(game);
        game.See("Settings");

        static void OpenCodes(TestGame game)
        {
            OpenSettings(game);
            game.Tap("Redeem a code");
            game.See("Your code");
        }
    }

    [Fact]
    public void A_team_gets_another_name()
    {
        using var game = PlayHome();
        // Announces the refusal provoked further down, where the backend rejects the name with
        // markup.
        game.Expect("display_name_");
        // Opening the popup for the first time gives the team a name to begin with.
        var given = Name(game);
        game.Tap(given);
        game.See("Your look");
        // The popup is opened through the name shown in it. Its first opening replaces that name,
        // so the condition waits for a different one and for the popup itself.
        game.Tap(given);
        game.StepUntil(() => Name(game) != given && game.Shows("Take this name"));
        var first = Name(game);
        // The new name must stand in at least two places at once, not just in one of them.
        game.StepUntil(() => game.Texts.Count(text => text == first) >= 2);
        Write(game, "Moorland <b>11</b>");
        game.SavePicture("journey-rename");
        game.Tap("Take this name");
        game.Tap("OK");
        // What was refused is still there to be mended, and more letters than a name has can't be written.
        game.See("Moorland <b>11</b>");
        Assert.Equal(first, Name(game));
        // What is left, "The Wanderers of the", is 20 characters long; the rest is cut off while
        // writing.
        Write(game, "The Wanderers of the Long North Pier");
        game.See("The Wanderers of the");
        Write(game, "Moorland XI");
        game.Key("Return");
        game.StepUntil(() => Name(game) == "Moorland XI" && game.Shows("Moorland XI") && !game.Shows("Take this name"));

        // Nothing is sent until it is confirmed.
        game.Tap("Moorland XI");
        game.StepUntil(() => game.Shows("Take this name"));
        Write(game, "Another name");
        // The first Escape only drops what was written and the popup stays; the second one closes
        // it.
        Escape(game);
        game.Step(1);
        Assert.True(game.Shows("Take this name") && !game.Shows("Another name"));
        Escape(game);
        game.StepUntil(() => !game.Shows("Take this name"));
        // Leaves time for a rename sent by mistake to arrive before the name is compared.
        game.Step(1);
        Assert.Equal("Moorland XI", Name(game));
    }

    [Fact]
    public void The_backend_takes_the_longest_name_that_can_be_drawn()
    {
        using var game = PlayHome();
        var names = RandomizedTeamNameDefinition.Default;
        // Both parts are picked independently, so the longest of each together give the longest
        // name that a draw can yield.
        var longest = $"{names.TeamName.MaxBy(name => name.Length)} {names.Suffix.MaxBy(ending => ending.Length)}";
        // Goes straight to the backend, past the text field and its limit, and then waits until
        // the profile shows the name.
        game.First(game.Get<IProfileApi>().SetDisplayName(longest));
        game.StepUntil(() => Name(game) == longest);
    }

    [Fact]
    public void The_end_of_an_account_is_told_on_the_games_thread()
    {
        using var game = PlayHome();
        // IsCurrent is read inside Select, that is on whichever thread delivers the answer, not on
        // the one that asked.
        Assert.True(game.First(game.Get<IProfileService>().DeleteAccount().Select(_ => game.Runtime.MainThread.IsCurrent)));
    }

    [Fact]
    public void The_tutorial_ends_with_a_name_for_the_team()
    {
        using var game = TestGame.AtHome(Player.New, backend: options => options with { PastAcademy = true });
        // The name before the popup; the popup is known to have given another once this one is
        // gone.
        var before = Name(game);
        game.HearTheManagerUntil("UnlockedFriendlyMatchPopup");
        game.Step(1);
        // One thing at a time: he is asked when he comes home again.
        Assert.True(game.IsHome && !game.Shows("Next"));
        // Opening the settings and leaving them counts as coming home again, which brings up the
        // manager's next words.
        OpenSettings(game);
        game.Key("Escape");
        game.See("Next");
        game.Step(1);
        game.Tap("Next");
        game.StepUntil(() => game.Shows("Take this name") && Name(game) != before);
        game.Step(0.5);
        // Nothing beside the popup closes it, and nobody is renamed while they write.
        game.Tap(new SKPoint(540, 1850));
        // Read after the suggestion has come in, so that the comparison below notices a rename
        // that happens while typing.
        var given = Name(game);
        // His own name takes the place of the one that was suggested.
        game.Tap(Widgets<TextField>(game)[0]);
        game.Type("Moorland XI");
        game.Step(1);
        Assert.True(game.Shows("Moorland XI") && game.Shows("Take this name"));
        Assert.Equal(given, Name(game));
        game.Tap("Take this name");
        game.StepUntil(() => !game.Shows("Take this name") && Name(game) == "Moorland XI", "The chosen name");
        // Gives the popup a second in which it could wrongly open again.
        game.Step(1);
        Assert.False(game.Shows("Take this name"));
    }

    [Fact]
    public void An_account_is_deleted_only_when_that_is_confirmed()
    {
        using var game = PlayHome();
        var player = game.First(game.Get<IProfileService>().PlayerId);
        // Both services are fetched before the deletion and asked again after it, since the game
        // goes on running with the same objects. They must forget the old player without a
        // restart.
        var (cards, reminders) = (game.Get<ICardCollectionService>(), game.Get<NotificationsService>());
        // A filter, a reminder and news are put in place first; without them the checks for
        // emptiness at the end would pass without any clean-up.
        cards.SetFilterParameters(cards.CardFilterParameters with { SearchTerm = "nobody", MinCopies = 3 });
        // DateTime.MaxValue lies in the year 9999, so the check for years after 9000 finds just
        // this reminder among those the game sets itself.
        _ = reminders.ScheduleNotification(LocalNotificationType.FreePack, DateTime.MaxValue, null);
        game.Get<IFtueService>().CompleteFtueStage(FtueStages.UnlockedStorePopup);
        game.StepUntil(() => game.First(game.Get<INewsService>().CurrentNews).Count > 0, "The news");
        OpenSettings(game);
        game.Tap("Legal");
        game.Tap("Delete account");
        // Declining leads back to the legal page with the account untouched, and the deletion can
        // be asked for again from there.
        game.Tap("Keep it");
        game.StepUntil(() => game.Shows("What we keep"));
        game.Tap("Delete account");
        game.StepUntil(() => game.Shows("Delete account?"));
        game.Step(0.5);
        game.SavePicture("journey-delete");
        game.Tap("Delete");
        game.StepUntil(() => game.Shows("Kick off"));
        // Between the deletion and the next kick-off nobody is signed in, which the service
        // expresses as an empty id, not as null.
        Assert.Empty(game.First(game.Get<IProfileService>().PlayerId));
        Assert.Empty(game.First(game.Get<INewsService>().CurrentNews));
        game.Tap("Kick off");
        game.StepUntil(() => game.IsHome);
        // Kicking off again creates another player instead of bringing back the deleted one.
        Assert.NotEqual(player, game.First(game.Get<IProfileService>().PlayerId));
        Assert.Equal((null, 0), (cards.CardFilterParameters.SearchTerm, cards.CardFilterParameters.MinCopies));
        Assert.DoesNotContain(reminders.All, reminder => reminder.Time.Year > 9000);
    }

    [Fact]
    public void Two_clicks_within_a_frame_ask_once_whether_the_account_is_to_be_deleted()
    {
        using var game = PlayHome();
        OpenSettings(game);
        game.Tap("Legal");
        game.See("Delete account");
        // Counts how often the question is navigated to; the popup's address contains
        // "account-delete".
        var asked = 0;
        game.Get<INavigationService>().OnLocationChanged += (url, _) => asked += url.AbsolutePath.Contains("account-delete") ? 1 : 0;
        var delete = game.Runtime.Scenes.FindAll<LegalPopupViewModel>().Single().DeleteCloudSaveButton;
        // Clicked directly, with no step in between, so both clicks fall into the same frame
        // before the popup can cover the button.
        delete.Click();
        delete.Click();
        game.See("Delete account?");
        Assert.Equal(1, asked);
    }

    [Fact]
    public void Nobody_plays_on_while_his_account_is_being_deleted()
    {
        // Holds back the answer to the deletion until the test sends a value, which keeps the game
        // in the middle of it for as long as needed.
        var line = new Subject<Unit>();
        using var game = PlayHome(services => services.Intercept<IAuthApi>((name, answer) =>
            name == "DeleteAccount" ? line.Take(1).SelectMany((IObservable<Unit>)answer!) : answer));
        game.Get<INavigationService>().PushState("/frontend/confirm-account-delete-popup", new Parameters { { "Dialog", true } });
        game.Tap("Delete");
        // Escape would otherwise close the question while the deletion is under way and let the
        // player go on with an account about to vanish.
        game.Key("Escape");
        game.Step(0.5);
        Assert.True(game.Shows("Delete account?"));
        line.OnNext(Unit.Default);
        game.See("Kick off");
    }

    [Fact]
    public void Who_asks_again_while_his_account_is_being_deleted_waits_for_that_deletion()
    {
        using var game = PlayHome();
        var profile = game.Get<IProfileService>();
        // Waits for the moment when the id turns empty, which is in the middle of the first
        // deletion, and asks for a second one right then. It has to be set up before the first
        // deletion starts, or that moment would have passed.
        var again = game.Inside(() => profile.PlayerId.FirstAsync(player => player == "").SelectMany(_ => profile.DeleteAccount()).ToTask());
        game.First(profile.DeleteAccount());
        game.StepUntil(() => again.IsCompleted);
        Assert.Null(again.Exception);
    }

    [Fact]
    public void A_deletion_that_fails_changes_nothing_and_can_be_tried_again()
    {
        // Only the first call fails. The second reaches the real service, so the retry below can
        // succeed.
        using var game = PlayHome(services =>
            Failing<IAuthApi>.Register(
                services, "DeleteAccount", new RequestException("Refused") { ErrorCode = "internal_error" }, times: 1));
        game.Expect("Refused");
        var player = game.First(game.Get<IProfileService>().PlayerId);
        game.Get<INavigationService>().PushState("/frontend/confirm-account-delete-popup", new Parameters { { "Dialog", true } });
        game.Tap("Delete");
        game.StepUntil(() => game.Shows("The server slipped"));
        // The failure must leave the player signed in under the same id.
        Assert.Equal(player, game.First(game.Get<IProfileService>().PlayerId));
        // Closing the message leaves the question open, so Delete can be tapped again without
        // navigating anew.
        game.Tap("OK");
        game.Tap("Delete");
        game.StepUntil(() => game.Shows("Kick off"));
    }

    [Fact]
    public void Every_popup_closes_with_its_button_and_with_escape()
    {
        using var game = PlayHome();
        game.Step(1);
        // Each address is paired with a text that is seen only while its popup is open. Six
        // popups, closed in two ways, make twelve rounds, and each must end at home for the next
        // to begin there.
        foreach (var (url, title) in new[]
        {
            ("/frontend/options", "Settings"), ("/frontend/support", "Help"), ("/frontend/legal", "Legal"),
            ("/frontend/name-change", "Your team’s name"),
            ("/frontend/confirm-account-delete-popup", "Delete account?"), ("/frontend/awards", "Awards"),
        })
            foreach (var withButton in new[] { true, false })
            {
                game.Get<INavigationService>().PushState(url, new Parameters { { "Dialog", true } });
                game.StepUntil(() => game.Shows(title));
                game.Step(0.5);
                if (withButton)
                    game.Tap(game.Seen<Popup>().Single().CloseButton);
                else
                    Escape(game);
                game.StepUntil(() => !game.Shows(title) && game.IsHome, $"\"{title}\" to close");
            }
        Assert.Empty(game.Log.Errors);
    }

    /// <summary>
    /// Starts a game on this test's folder and returns once the player's name is known, since the
    /// profile arrives after the home page does. The caller disposes the game; replace can exchange
    /// or wrap services before it starts.
    /// </summary>
    TestGame PlayHome(Action<ContainerBuilder>? replace = null)
    {
        var game = TestGame.Play(_machine.Path, replace: replace);
        game.GoHome();
        game.StepUntil(() => Name(game).Length > 0, "The player's name");
        game.Step(0.5);
        return game;
    }

    static string Name(TestGame game) => game.First(game.Get<IProfileService>().PlayerProfile).DisplayName;

    /// <summary>
    /// Counts 0 both when there is no wallet yet and when it holds no gold.
    /// </summary>
    static int Coins(TestGame game) => game.First(game.Get<IFrontendService>().OnWalletChanged)?.GetValueOrDefault("GOLD") ?? 0;

    /// <summary>
    /// The button is tapped by its place on the stage, so the title must be given in the language
    /// the game is running in.
    /// </summary>
    static void OpenSettings(TestGame game, string title = "Settings")
    {
        game.StepUntil(() => game.IsHome);
        game.Tap(new SKPoint(988, 83));
        game.StepUntil(() => game.Shows(title));
        game.Step(0.5);
    }

    /// <summary>
    /// The dropdown is opened through the entry it shows now, so shown must be the current choice
    /// and in the current language.
    /// </summary>
    static void Choose(TestGame game, string shown, string wanted)
    {
        game.Tap(shown);
        game.Tap(wanted);
        game.Step();
    }

    static void Redeem(TestGame game, string code)
    {
        Write(game, code);
        game.Tap("Redeem");
    }

    static void Write(TestGame game, string text) => game.Write(Widgets<TextField>(game)[0], text);

    /// <summary>
    /// The key is held for one step so that the game sees it go down. Its release is noticed only
    /// with the next step, which is left to the caller.
    /// </summary>
    static void Escape(TestGame game)
    {
        game.Runtime.Input.Key("Escape", true);
        game.Step();
        game.Runtime.Input.Key("Escape", false);
    }

    /// <summary>Those that can be seen, from the top down.</summary>
    static List<T> Widgets<T>(TestGame game) where T : Component =>
        [.. game.Seen<T>().OrderBy(widget => widget.Object.StageRect.Top)];
}

/*
 * Drives whole games through their services and screens to check reminders, the help chat, the
 * question for a review and substitute platform services. Journeys that begin at home go through
 * PlayHome, which starts a game on the temporary folder in _machine. Starting a later game on the
 * same folder acts as a restart, so what the first one saved has to reach the next. A test acts,
 * steps the game until the effect is due, and then looks at the texts, the log, the services or
 * the files. Reminders and review questions hang on time, so tests either shift the dates they
 * pass in or bring a clock of their own.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Platform;
using Fieldmark.Client.Platform.Adverts;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.Platform.SignIn;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Tests.PlayerState;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Platform;

/// <summary>Reminders, help and the question for a review, as players meet them.</summary>
public sealed class PlatformJourneys : IDisposable
{
    /// <summary>A desktop that shows what it is told, fails, or never answers.</summary>
    sealed class Desktop(Action<string>? show = null) : IDesktopNotifier
    {
        /// <summary>
        /// Holds titles only, in the order the desktop was asked, including calls that then fail or
        /// hang.
        /// </summary>
        public List<string> Shown { get; } = [];

        public void Show(string title, string text)
        {
            // Show can run beside the test's own thread: one journey keeps it blocked while the
            // game goes on stepping. The title is added before the callback runs, so an attempt
            // that throws or never returns is still recorded.
            lock (Shown)
                Shown.Add(title);
            show?.Invoke(title);
        }
    }

    /// <summary>
    /// Shared by the games of one test, which is what lets a later game find the reminders, review
    /// answers and events of an earlier one.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    /// <summary>
    /// Gives each game a quiet Desktop unless the test brings one, so no reminder reaches the real
    /// desktop, and lets review questions through by way of AskForReviews.
    /// </summary>
    TestGame PlayHome(IDesktopNotifier? desktop = null, TimeProvider? clock = null)
    {
        var game = TestGame.Play(_machine.Path, clock, replace: services =>
        {
            TestGame.AskForReviews(services);
            services.RegisterInstance(desktop ?? new Desktop());
        });
        game.GoHome();
        return game;
    }

    /// <summary>
    /// Measured on the game's own clock, so it also holds under a clock the test moves. Negative
    /// seconds give a time that has already passed: In(game, -60) fell due a minute ago.
    /// </summary>
    static DateTime In(TestGame game, double seconds) => game.Runtime.TimeProvider.GetLocalNow().DateTime.AddSeconds(seconds);

    /// <summary>
    /// Keeps the order of the service's list, which the first journey compares exactly.
    /// </summary>
    static IEnumerable<string> Due(TestGame game) =>
        game.Get<NotificationsService>().All.Where(item => !item.IsDelivered).Select(item => item.Kind);

    [Fact]
    public void Reminders_that_fell_due_while_nobody_played_wait_at_home()
    {
        // Nothing steps the game after these calls, so FreePack is still undelivered although its
        // time has passed. The second CompetitionNew replaces the first, a cancelled SeasonPassNew
        // is gone, and AppUnopened is there without the test scheduling it, which leaves three
        // kinds from four calls.
        using (var game = PlayHome())
        {
            var notifications = game.Get<INotificationsService>();
            notifications.ScheduleNotification(LocalNotificationType.FreePack, In(game, -60), "the store");
            notifications.ScheduleNotification(LocalNotificationType.CompetitionNew, In(game, 3600), null);
            notifications.ScheduleNotification(LocalNotificationType.CompetitionNew, In(game, 7200), null);
            notifications.ScheduleNotification(LocalNotificationType.SeasonPassNew, In(game, -50), null);
            notifications.CancelNotification(LocalNotificationType.SeasonPassNew);
            Assert.Equal(["AppUnopened", "FreePack", "CompetitionNew"], Due(game));
        }
        using var next = PlayHome();
        // Being overdue is not enough to set an intent; it appears only once the player taps the
        // reminder, and then carries the text given when it was scheduled.
        Assert.Null(next.Get<INotificationsService>().GetLastNotificationIntent());
        next.StepUntil(() => next.Shows("Your free pack is here"));
        next.Step(0.5);
        next.SavePicture("journey-reminder");
        next.Tap("Your free pack is here");
        Assert.Equal(new NotificationIntent("1", "the store"), next.Get<INotificationsService>().GetLastNotificationIntent());
        next.Step(1);
        Assert.False(next.Shows("Your free pack is here"));
        // Delivery takes FreePack off the open list, while CompetitionNew, two hours ahead when it
        // was scheduled, survives the restart and goes on waiting.
        Assert.DoesNotContain("FreePack", Due(next));
        Assert.Contains("CompetitionNew", Due(next));
    }

    [Fact]
    public void Whoever_plays_every_day_isnt_missed_however_long_the_game_stays_open()
    {
        var clock = JumpingClock.InMidweek();
        using var game = PlayHome(clock: clock);
        // Eight days outlast the seven after which an absent player is reminded. A reminder fixed
        // at the start for day 7 would have fallen due by day 8; with each day's press it moves
        // along and ends on day 15.
        for (var day = 0; day < 8; day++)
        {
            clock.Jump(TimeSpan.FromDays(1));
            // The press is what counts as playing, and the short step after it lets the game take
            // notice before the clock jumps again.
            game.Runtime.Input.Press(0, default);
            game.Runtime.Input.Release(0, default);
            game.Step(0.1);
        }
        // Single also proves that moving the reminder leaves no older copies behind, delivered or
        // not.
        var missed = Assert.Single(game.Get<NotificationsService>().All, item => item.Kind == "AppUnopened");
        Assert.Equal((false, In(game, 0).Date.AddDays(7)), (missed.IsDelivered, missed.Time.Date));
    }

    [Fact]
    public void What_two_games_on_one_folder_remind_of_is_told_once()
    {
        // Both games are open at once and schedule the same kind with different times. Each is
        // disposed before the third game starts, so that one reads what both have left in the
        // folder.
        using (var one = new TestGame(_machine.Path))
        using (var other = new TestGame(_machine.Path))
        {
            one.Get<INotificationsService>().ScheduleNotification(LocalNotificationType.AppUnopened, In(one, -60), null);
            other.Get<INotificationsService>().ScheduleNotification(LocalNotificationType.AppUnopened, In(other, -50), null);
            other.Get<INotificationsService>().ScheduleNotification(LocalNotificationType.FreePack, In(other, -50), null);
        }
        using var next = new TestGame(_machine.Path);
        var told = new List<string>();
        // TakeDue hands out one due reminder per call and null when none is left. AppUnopened was
        // scheduled twice but comes out once, and FreePack from the second game is not lost.
        while (next.Get<NotificationsService>().TakeDue() is { } due)
            told.Add(due.Kind);
        // Sorted, because the test is about what is told and not in which order.
        Assert.Equal(["AppUnopened", "FreePack"], told.Order());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_minimised_game_speaks_through_the_desktop_and_one_that_fails_is_not_asked_again(bool answers)
    {
        // Holds the desktop's call open in the case that never answers, until the test sets it at
        // the end.
        using var end = new ManualResetEventSlim();
        var desktop = new Desktop(title =>
        {
            // The first title goes through, so the desktop works once before it fails on the
            // second.
            if (title != "A new cup kicks off")
                return;
            if (!answers)
                end.Wait();
            throw new InvalidOperationException("Nobody listens.");
        });
        using var game = PlayHome(desktop);
        var notifications = game.Get<INotificationsService>();
        // Only a paused game turns to the desktop here; once it is resumed, the same kinds of
        // reminder show up in the game itself.
        game.Runtime.SetPaused(true);
        foreach (var kind in (LocalNotificationType[])
        [
            LocalNotificationType.FreePack, LocalNotificationType.CompetitionNew, LocalNotificationType.SeasonPassNew,
        ])
        {
            notifications.ScheduleNotification(kind, In(game, -1), null);
            // This wait matters in the first round: FreePack has to be delivered before the others
            // are scheduled, or the order of the titles would be open. In later rounds the
            // condition already holds and the loop goes straight on.
            game.StepUntil(() => desktop.Shown.Count > 1 || !Due(game).Contains("FreePack"));
        }
        bool IsFailure(string line) => line.Contains("The desktop shows no notifications", StringComparison.Ordinal);
        // Has to come true in both cases: when the desktop throws, and when it is still blocked,
        // as the event is not set until the last line. The game therefore gives up on a silent
        // desktop by itself.
        game.StepUntil(() => game.Log.All.Any(IsFailure));
        // Leaves the game time to ask again, so that the two titles and the single failure below
        // mean something. SeasonPassNew is due by now and still never reaches the desktop.
        for (var i = 0; i < 20; i++)
            game.Step();
        Assert.Equal(["Your free pack is here", "A new cup kicks off"], desktop.Shown);
        Assert.Single(game.Log.All, IsFailure);

        // What the desktop failed to tell, and what it was never asked to tell, is kept and shown
        // once the player is back.
        game.Runtime.SetPaused(false);
        game.StepUntil(() => game.Shows("A new cup kicks off"));
        game.StepUntil(() => game.Shows("A new season pass is on"));
        // Frees the thread that is still waiting inside Show.
        end.Set();
    }

    [Fact]
    public void Help_answers_from_its_book_over_any_screen()
    {
        using var game = PlayHome();
        var help = game.Get<IHelpdeskService>();
        game.StepUntil(() => help.IsLoggedIn);
        Assert.True(game.First(help.IsLoggedInObservable));
        help.ShowFaqSection("8");
        game.StepUntil(() => game.Shows("Card odds"));
        // What opens by itself would take the keyboard from a question.
        var hasOpened = false;
        // The condition is true from the start, so only the gate can hold this popup back. It must
        // stay closed while the help is open and open once Escape has closed it.
        using var news = game.Get<PopupGate>().OpenWhen(Observable.Return(true), PopupTurn.News, () => hasOpened = true);
        game.Step(0.5);
        Assert.False(hasOpened);
        game.Runtime.Input.Key("Escape", true);
        game.Step(0.5);
        Assert.False(game.Shows("Card odds"));
        Assert.True(game.IsHome);
        Assert.True(hasOpened);

        help.ShowFaqs();
        game.Step(0.5);
        game.Tap("Ask");
        // The greeting uses the name from the profile, so the test reads it instead of fixing one.
        var name = game.First(game.Get<IProfileService>().PlayerProfile).DisplayName;
        game.StepUntil(() => game.Shows($"Hello, {name}! What can I find for you?"));
        Ask("How long does a printed card take to arrive? Where is my order?");
        game.Tap("Printed cards");
        game.Tap("Ask something else");
        // A word the book cannot match gets an answer that says so, and the chat still takes the
        // next question.
        Ask("xyzzy?");
        Assert.Contains(game.Texts, text => text.StartsWith("My book has nothing", StringComparison.Ordinal));
        Ask("im out of money");
        // Only what is asked tells whether it is the answer.
        Assert.True(game.Shows("How do I get more coins?"));
        game.Step(0.5);
        game.SavePicture("journey-help");
        // Changing the language in the middle of a chat is enough: the next question is matched
        // against the German texts without opening the help again.
        game.Runtime.Texts.Selected = game.Runtime.Texts.Find("de");
        Ask("Wie steige ich in der Liga auf?");
        Assert.True(game.Shows("Pokal und Ligen"));
        game.Step(0.5);
        game.SavePicture("journey-help-de");
        Assert.Empty(game.Log.Errors);

        // Types as a player would, waits until the question stands in the chat, then steps a
        // little longer, because the checks after it look for the answer at once.
        void Ask(string question)
        {
            // The chat listens without being pressed.
            game.Runtime.Input.Text(question);
            game.Runtime.Input.Key("Return", true);
            game.Runtime.Input.Key("Return", false);
            game.StepUntil(() => game.Shows(question));
            game.Step(0.1);
        }
    }

    [Fact]
    public void An_unhappy_player_is_asked_once_and_led_to_the_help_desk()
    {
        // The block ends the first game, so the check on the next one rests on what was saved and
        // not on memory.
        using (var game = PlayHome())
        {
            var review = game.Get<IReviewService>();
            review.CheckDisplayReview(ReviewTrigger.PromotionAwarded);
            Assert.Equal((true, 1), (review.DisplayReview.Value, review.TimesSeen.Value));
            // It waits for the player to come home.
            game.Get<INavigationService>().PushState("/frontend");
            game.Tap("Ask me later");
            game.Step(1);
            Assert.False(game.Shows("Ask me later"));
            // Another occasion right after "Ask me later" is refused, because too little time has
            // passed.
            review.CheckDisplayReview(ReviewTrigger.ChallengesCleared);
            Assert.False(review.DisplayReview.Value);

            // Moves the date of the last question back instead of the clock. With 15 days between
            // them, the same trigger that was just refused asks again.
            review.LastReviewDate.Value -= TimeSpan.FromDays(15);
            review.CheckDisplayReview(ReviewTrigger.ChallengesCleared);
            game.Get<INavigationService>().PushState("/frontend");
            game.StepUntil(() => game.Shows("Not really"));
            game.Step(0.5);
            game.SavePicture("journey-review");
            game.Tap("Not really");
            game.StepUntil(() => game.Shows("Thank you for being honest. What should get better?"));
        }
        using var next = PlayHome();
        next.Get<IReviewService>().CheckDisplayReview(ReviewTrigger.TierSevenCardAwarded);
        Assert.False(next.Get<IReviewService>().DisplayReview.Value);
        // The events are read from the disk, so the saves have to be finished first.
        next.StepUntil(() => next.Runtime.Saves.AreDone);
        // Each line of the file is one JSON object. A question that was only displayed has no
        // response, which leaves the blank at the end of its text. The occasions that were refused
        // must leave no line, so three remain.
        Assert.Equal(
            [
                "application_review_displayed 1 PromotionAwarded ",
                "application_review_displayed 2 ChallengesCleared ",
                "application_reviewed 2 ChallengesCleared Negative",
            ],
            File.ReadAllLines(_machine[Path.Join("client", EventFile.FileName)]).Select(JObject.Parse)
                .Where(line => $"{line["event"]}".StartsWith("application", StringComparison.Ordinal))
                .Select(line =>
                    $"{line["event"]} {line["properties"]!["review_viewed_amount"]} {line["properties"]!["review_trigger"]} {line["properties"]!["review_response"]}"));
    }

    [Fact]
    public void Whoever_leaves_the_question_for_a_review_without_an_answer_meets_it_on_his_next_visit()
    {
        using var game = PlayHome();
        game.Get<IReviewService>().CheckDisplayReview(ReviewTrigger.PromotionAwarded);
        // Escape closes the question without an answer. It must not come straight back, yet it
        // stays open: no new trigger is given below, and a trip to the settings and back is enough
        // to bring it up again.
        game.See("Not really");
        game.Step(0.5);
        game.Key("Escape");
        game.Settle();
        game.Step(2);
        Assert.False(game.Shows("Not really"));
        game.Get<INavigationService>().PushState("/frontend/options", new() { { "Dialog", true } });
        game.See("Settings");
        game.Step(0.5);
        game.Key("Escape");
        game.See("Not really");
    }

    [Fact]
    public void A_game_runs_over_substitutes_that_leave_the_machine_alone()
    {
        // Later registrations take the place of the game's own services, so the journey shows that
        // the start, the options and the sign-in run on these four alone.
        using var game = TestGame.AtHome(folder: _machine.Path, replace: services =>
        {
            services.RegisterType<IronSourceMockService>().As<IIronSourceService>().SingleInstance();
            services.RegisterType<DummyNotificationsService>().As<INotificationsService>().SingleInstance();
            services.RegisterType<PlatformLoginServiceDummy>().As<IPlatformLoginService>().SingleInstance();
            services.RegisterType<AppTrackingServiceMock>().As<IAppTrackingService>().SingleInstance();
        });
        // The real notifications service would have written this file at home, as the game
        // schedules AppUnopened there; the log line below shows that the call went to the
        // substitute.
        Assert.False(File.Exists(_machine[Path.Join("client", NotificationsService.FileName)]));
        Assert.Contains(game.Log.All, line => line.Contains("ScheduleNotificationWithId(AppUnopened, "));
        Assert.Contains(game.Log.All, line => line.Contains("IronSourceMockService::Init with "));
        game.Get<INavigationService>().PushState("/frontend/options", new() { { "Dialog", true } });
        game.Tap(game.See<PlatformLoginButtonViewModel>());
        game.StepUntil(() => game.First(game.Get<IPlatformLoginService>().LoggedIn), "The sign-in");
    }

    [Fact]
    public void The_question_for_a_review_comes_up_rarely()
    {
        var clock = new FakeTimeProvider(new(2030, 5, 6, 12, 0, 0, TimeSpan.Zero));
        using var game = new TestGame(timeProvider: clock, replace: TestGame.AskForReviews);
        game.First(game.Get<ILocalGameDataService>().Load());
        var review = game.Get<IReviewService>();

        // An occasion only counts the first few times, but every time it is counted.
        Assert.True(Asks(ReviewTrigger.PromotionAwarded));
        // Two promotions ask and the third does not, while the tracker goes on to 3.
        Assert.True(Asks(ReviewTrigger.PromotionAwarded));
        Assert.False(Asks(ReviewTrigger.PromotionAwarded));
        Assert.Equal(3, game.Get<IValueTrackerService>().Now(service => service.ValueTrackers)["PromotionAwarded"]);

        // Won matches in a row count once few other occasions are left, and any other match begins anew.
        for (var i = 0; i < 3; i++)
            Assert.False(Asks(ReviewTrigger.WinStreak));
        // Uses up two more occasions. After that a streak of won matches may ask, which the three
        // tries before could not.
        for (var i = 0; i < 2; i++)
            Assert.True(Asks(ReviewTrigger.TierSevenCardAwarded));
        // Starts the streak at zero; the three wins counted above would otherwise carry over. Two
        // wins then stay silent, the next reset drops them, and only the third win in a row asks.
        review.ResetWinStreak();
        Assert.Equal([false, false], [Asks(ReviewTrigger.WinStreak), Asks(ReviewTrigger.WinStreak)]);
        review.ResetWinStreak();
        Assert.Equal([false, false, true], [Asks(ReviewTrigger.WinStreak), Asks(ReviewTrigger.WinStreak), Asks(ReviewTrigger.WinStreak)]);

        // They use up none of the times, of which the fifth is the last for whoever always wants to be asked later.
        Assert.Equal((4, false), (review.TimesSeen.Value, review.HasReviewed.Value));
        // Two promotions and two tier seven cards made four times seen, and the streak added none.
        // This is the fifth, after which HasReviewed is set and no trigger asks any more.
        Assert.True(Asks(ReviewTrigger.WonFromBehind));
        Assert.True(review.HasReviewed.Value);
        Assert.False(Asks(ReviewTrigger.ChallengesCleared));

        // Lets 15 days pass before each check, so a refusal comes from the counts and not from a
        // question asked too recently. A question that comes up is marked as seen, as if it had
        // been shown.
        bool Asks(ReviewTrigger trigger)
        {
            clock.Advance(TimeSpan.FromDays(15));
            review.CheckDisplayReview(trigger);
            var asks = review.DisplayReview.Value;
            if (asks)
                review.UpdateConfigSeen();
            return asks;
        }
    }

    [Fact]
    public async Task A_desktop_allows_reminders_unasked_and_no_server_can_reach_it()
    {
        INotificationsService notifications;
        // The game is disposed right after the service is taken from it, so these answers must not
        // depend on a running game.
        using (var game = new TestGame())
            notifications = game.Get<INotificationsService>();
        Assert.True(await notifications.RequestPermissions());
        Assert.True(notifications.HasPermissionBeenRequested());
        Assert.Null(notifications.PushNotificationToken);
    }
}

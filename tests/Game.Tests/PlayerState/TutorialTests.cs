/*
 * Checks how completed tutorial stages decide which popups and buttons the client's configuration
 * offers, and that this progress outlasts a restart. Start runs a game on the test's temporary
 * folder, so a second Start in the same test finds the files of the first. Popups and Stages read
 * the outcome from the running services, and Events stands in for analytics, collecting across all
 * games of a test. The other tests cover damaged files, the backend's word on the academy, and the
 * names under which steps are reported.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Tests.Network;
using Games.Corvane.TesselMobilePresentation.V1;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>What is open to a new player, what is explained, and that no file on the device can stand in the way.</summary>
public sealed class TutorialTests : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly Events _events = new();

    sealed class Events : List<string>, IAnalyticsService
    {
        /// <summary>
        /// Each event becomes one line, such as "ftue_stage_complete stage_id welcome_popup", so
        /// that tests can compare plain strings.
        /// </summary>
        public void SendEvent(string eventName, params string[] properties) => Add($"{eventName} {string.Join(' ', properties)}");

        public void SendEvent(string eventName, JObject properties) => Add($"{eventName} {properties}");

        public void SetData(string key, string value) { }

        public void ForceFlush() { }
    }

    public void Dispose() => _folder.Dispose();

    TestGame Start() => new(_folder.Path, replace: services => services.RegisterInstance<IAnalyticsService>(_events));

    /// <summary>
    /// Reads the merged configuration that the client itself would use; without a frontend section
    /// it is an empty object.
    /// </summary>
    static JObject Frontend(TestGame game) =>
        game.Get<IConfigService>().Now(config => config.GetConfig("/frontend", typeof(JObject))) as JObject ?? [];

    /// <summary>
    /// Names the popups whose "show" is true, in the order of the configuration. One without "show"
    /// counts as hidden, but the "popups" section itself has to exist.
    /// </summary>
    static string Popups(TestGame game) =>
        string.Join(' ', ((JObject)Frontend(game)["popups"]!).Properties().Where(popup => (bool?)popup.Value["show"] == true)
            .Select(popup => popup.Name));

    static IReadOnlyList<string> Stages(TestGame game) => game.Get<IFtueService>().Now(service => service.FtueStagesCompleted);

    [Fact]
    public void Explanations_follow_each_other_and_buttons_open_with_the_academy()
    {
        // These popups stay on offer during the whole test, so each expected text only adds what
        // changes around them.
        const string visits =
            "cards cards-printing cards-release cards-transfers cards-transfers-gk-limit cards-transfers-outfield-limit cards-decks trading trading-buy trading-sell";
        using (var game = Start())
        {
            var tutorial = game.Get<IFtueService>();
            Assert.Equal($"home {visits}", Popups(game));
            Assert.True((bool)Frontend(game)["buttons"]!["disabled-until-academy-completed"]!["disabled"]!);
            Assert.True((bool)Frontend(game)["buttons"]!["competition-mode"]!["disabled"]!);

            // Completing a stage twice changes nothing on the screen, but each call is reported:
            // the first two events at the end are both the welcome popup.
            tutorial.CompleteFtueStage("HomeScreenPopup");
            tutorial.CompleteFtueStage("HomeScreenPopup");
            Assert.Equal(visits, Popups(game));
            tutorial.CompleteFtueStage(FtueStages.AcademyCompleted);
            // Completing the academy brings up the starter pack. It sends no event of its own, as
            // the third event below already belongs to the starter pack's popup.
            Assert.Equal($"starter-pack {visits}", Popups(game));
            // Both a missing entry and an explicit false count as open.
            Assert.NotEqual(true, (bool?)Frontend(game)["buttons"]!["disabled-until-academy-completed"]?["disabled"]);
            // Whether the cup is open is for the competition to say from here on.
            Assert.Null(game.First(((IConfigProvider)tutorial).Configuration)!["frontend"]!["buttons"]!["competition-mode"]);
            foreach (var stage in (string[])
            [
                "StarterPackPopup", "UnlockedChallengesPopup", "UnlockedCardsPopup", "UnlockedFriendlyMatchPopup", "UnlockedStorePopup",
            ])
                tutorial.CompleteFtueStage(stage);
            // With these five done, the store's explanation joins the others and the name change
            // is what remains to be offered.
            Assert.Equal($"unlocked-name-change {visits} store", Popups(game));

            // Another area counts; the tutorial draws its conclusion.
            game.Get<IValueTrackerService>().ChangeValue("nameChangeComplete", 1);
            Assert.Equal($"{visits} store", Popups(game));
            Assert.Equal(
                [
                    "ftue_stage_complete stage_id welcome_popup",
                    "ftue_stage_complete stage_id welcome_popup",
                    "ftue_stage_complete stage_id starter_pack_popup",
                ],
                _events.Take(3));
        }

        // The first game has been disposed, so whatever this one knows comes from the folder.
        using var next = Start();
        Assert.Equal($"{visits} store", Popups(next));
        next.First(next.Get<IFtueService>().DeleteFtue());
        // Deleting the tutorial leaves the tracked values alone. nameChangeComplete is still 1, so
        // the stage that follows from it is completed again at once.
        Assert.Equal(["UnlockedNameChangePopup"], Stages(next));
    }

    [Theory]
    [InlineData(FtueService.FtueDataFilename)]
    [InlineData(ValueTrackerService.ValueTrackersDataFilename)]
    [InlineData(FtueAnalyticsDataService.FtueAnalyticsDataFilename)]
    public void A_damaged_file_is_set_aside_and_the_game_goes_on(string name)
    {
        // Cut-off JSON, in place before the game starts, as an interrupted write might leave it.
        File.WriteAllText(_folder[name], "{\"half");
        using (var game = Start())
        {
            // The start must succeed, and with no progress to read the player begins at the home
            // popup.
            Assert.StartsWith("home ", Popups(game));
            game.First(game.Get<IFtueAnalyticsDataService>().Load());
            // All three services write something, whichever file was damaged, so the next start
            // shows that each can save and load again.
            game.Get<IFtueService>().CompleteFtueStage("HomeScreenPopup");
            game.Get<IValueTrackerService>().ChangeValue("x", 2);
            game.Get<IFtueAnalyticsDataService>().ViewedStore = true;
        }
        // The unreadable content is kept word for word beside the new file.
        Assert.Equal("{\"half", File.ReadAllText(_folder[name + ".damaged"]));
        using var next = Start();
        next.First(next.Get<IFtueAnalyticsDataService>().Load());
        Assert.Equal(["HomeScreenPopup"], Stages(next));
        Assert.Equal(2, next.Get<IValueTrackerService>().Now(service => service.ValueTrackers)["x"]);
        Assert.True(next.Get<IFtueAnalyticsDataService>().ViewedStore);
    }

    [Fact]
    public void The_academy_is_completed_when_the_backend_says_so_and_not_before()
    {
        using var online = new OnlineGame(replace: services => services.RegisterDecorator<MessageTap, IFrontendApi>());
        // Before anybody has signed in nothing is known of the academy, and that must not pass for
        // completed.
        online.Game.Step(2);
        Assert.DoesNotContain(FtueStages.AcademyCompleted, Stages(online.Game));
        online.Play();
        Assert.DoesNotContain(FtueStages.AcademyCompleted, Stages(online.Game));
        ((MessageTap)online.Get<IFrontendApi>()).Messages
            .OnNext(new() { Academy = new() { Stages = { new AcademyStage { Id = "first-match", Complete = true } } } });
        Assert.Contains(FtueStages.AcademyCompleted, Stages(online.Game));

        // The next account has the academy before it, though the last one's is still known.
        online.Game.First(online.Get<IFtueService>().DeleteFtue());
        // A changed value makes the tutorial draw its conclusions again, which must not bring back
        // the stage from the previous account's academy.
        online.Get<IValueTrackerService>().ChangeValue("x", 1);
        Assert.Empty(Stages(online.Game));
        online.Play();
        Assert.Empty(Stages(online.Game));
    }

    [Fact]
    public void What_is_seen_first_is_reported_once_and_steps_of_a_match_are_numbered()
    {
        using var game = Start();
        var seen = game.Get<IFtueAnalyticsDataService>();
        game.First(seen.Load());
        // The chained assignment sets the property twice and the next line a third time, yet only
        // one event may come of it.
        seen.ViewedStore = seen.ViewedStore = true;
        seen.ViewedStore = true;
        // This one goes out as an ordinary stage named change_name, not as an extended one like
        // viewed_store.
        seen.ViewedConfirmName = true;
        Assert.Equal(["ftue_stage_ext_complete stage_id viewed_store", "ftue_stage_complete stage_id change_name"], _events);
        seen.FtueId = "second-match";
        seen.FtueEndTurnNumber = 3;
        seen.FtuePlaceCardNumber = 6;
        // "second-match" gives the prefix m2. The end turn uses the 3 just set, the pass was never
        // set and counts from 1, and there is no name for a sixth placed card.
        Assert.Equal(("m2_end_turn_3", "m2_pass_ball_1", ""), (seen.FtueEndTurn, seen.FtuePassBall, seen.FtuePlaceCardId));
        // An unknown match gives the prefix m0, and the numbers start over: the end turn reads 1
        // instead of 3, and the card to place is the first again.
        seen.FtueId = "elsewhere";
        Assert.Equal(("m0_end_turn_1", "first"), (seen.FtueEndTurn, seen.FtuePlaceCardId));
        seen.ViewedFirstFtueStarterPackCards = true;
        // Something seen can't be made unseen by setting false; only deleting the data below does
        // that.
        seen.ViewedFirstFtueStarterPackCards = false;
        Assert.True(seen.ViewedFirstFtueStarterPackCards);
        game.First(seen.DeleteFtueAnalyticsData());
        Assert.Equal((false, false, ""), (seen.ViewedStore, seen.ViewedFirstFtueStarterPackCards, seen.FtueId));
    }
}

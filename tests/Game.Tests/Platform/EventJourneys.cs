/*
 * Plays games whose data lie in a temporary folder, and compares the events they write there, one
 * JSON object to a line, with what the player did. PlayHome brings a game to its home screen, and
 * Read waits for the saves, takes the events of one service and deletes the file, so that the next
 * call sees just what came later. Many tests therefore call Read once merely to get rid of the
 * events of the start. The log is checked where an event can't be written or isn't sent.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Platform;
using Fieldmark.Client.Platform.Adverts;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Platform;

/// <summary>What a file of events says after somebody has played.</summary>
public sealed class EventJourneys : IDisposable
{
    /// <summary>
    /// It belongs to the test and not to the game, so a test can prepare files before the game
    /// starts. The game is disposed of at the end of the test method, before the folder.
    /// </summary>
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    string EventPath => _machine[Path.Join("client", EventFile.FileName)];

    TestGame PlayHome()
    {
        var game = TestGame.Play(_machine.Path);
        game.GoHome();
        return game;
    }

    /// <summary>Every event since the last call, with its properties.</summary>
    List<(string Name, JObject Properties)> Read(TestGame game, string service = "analytics")
    {
        // Events reach the file some time after they are sent, so reading earlier could miss the
        // last ones.
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        var lines = File.ReadAllLines(EventPath).Select(JObject.Parse).ToList();
        // This also drops the lines of other services and the profile lines, so a second call for
        // another service right afterwards wouldn't find them.
        File.Delete(EventPath);
        return [.. lines.Where(line => (string?)line["service"] == service && (string?)line["event"] != "profile")
            .Select(line => ((string)line["event"]!, line["properties"] as JObject ?? []))];
    }

    static IEnumerable<string> Names(IEnumerable<(string Name, JObject Properties)> events) => events.Select(e => e.Name);

    [Fact]
    public void Whatever_a_player_does_is_in_the_file_with_its_properties()
    {
        using var game = PlayHome();
        var player = game.First(game.Get<IProfileService>().PlayerId);
        var name = game.First(game.Get<IProfileService>().PlayerProfile).DisplayName;
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        // Read straight from the file, which leaves it in place for the call of Read below. The
        // player's id may be in it, his display name may not.
        var text = File.ReadAllText(EventPath);
        Assert.Contains(player, text, StringComparison.Ordinal);
        Assert.DoesNotContain(name, text, StringComparison.Ordinal);

        // The wallet arrives after the player, and each wallet is a session of its own.
        var start = Read(game).Where(e => !e.Name.StartsWith("ftue", StringComparison.Ordinal)).ToList();
        Assert.Equal(["app_opened", "logged_in", "session_start", "session_end", "session_start"], Names(start));
        Assert.Null(start[2].Properties["wallet"]);
        Assert.Equal(240, (int?)start[4].Properties["wallet"]?["GOLD"]);

        game.Runtime.SetPaused(true);
        game.Step(1);
        game.Runtime.SetPaused(false);
        // The state comes anew after a pause, and with it a wallet, whose session must not get between later events.
        game.First(game.Get<IFrontendService>().OnWalletChanged.Skip(1));
        var pause = Read(game);
        Assert.Equal(["session_end", "session_start"], Names(pause).Take(2));
        Assert.Equal(240, (int?)pause[0].Properties["wallet"]?["GOLD"]);

        game.Get<IFtueService>().CompleteFtueStage("HomeScreenPopup");
        game.Get<IFtueService>().SendFtueExternalStageCompleteEvent("viewed_store");
        var tutorial = Read(game, "attribution");
        // The stage "HomeScreenPopup" is reported as "welcome_popup", while the external stage
        // keeps its name.
        Assert.Equal(
            [("ftue_stage_complete", "welcome_popup"), ("ftue_stage_ext_complete", "viewed_store")],
            tutorial.Select(e => (e.Name, (string?)e.Properties["stage_id"])));
        Assert.All(tutorial, e => Assert.Equal(player, (string?)e.Properties["DISTINCTID"]));
    }

    [Fact]
    public void All_events_go_with_the_account_after_the_last_ones_were_told()
    {
        using var game = PlayHome();
        var player = game.First(game.Get<IProfileService>().PlayerId);
        // An older event file beside the present one also names the player, so the deletion of the
        // account has to reach it too. The last check looks at all files whose names begin like
        // the event file.
        File.WriteAllText(EventPath + ".old", $"What {player} did long ago");
        game.First(game.Get<IProfileService>().DeleteAccount());

        const string telling = "info: Sending analytic event: ";
        // The order matters: the deletion is told first, and the end of the session is the last
        // event sent for this account.
        Assert.Equal(
            [telling + "account_deleted", telling + "session_end"],
            game.Log.All.Where(line => line.StartsWith(telling, StringComparison.Ordinal)).TakeLast(2));
        // Whoever begins anew isn't taken for him.
        game.Get<INavigationService>().PushState("/init", new Parameters { { "forceReload", true } });
        game.Tap("Kick off");
        game.StepUntil(() => game.IsHome && game.Runtime.Saves.AreDone);
        Assert.Contains("logged_in", File.ReadAllText(EventPath), StringComparison.Ordinal);
        Assert.DoesNotContain(
            Directory.EnumerateFiles(Path.GetDirectoryName(EventPath)!, EventFile.FileName + "*"),
            file => File.ReadAllText(file).Contains(player, StringComparison.Ordinal));
    }

    [Fact]
    public void An_advert_is_watched_to_the_end_or_closed()
    {
        using var game = PlayHome();
        game.Expect("no advert to show");
        var adverts = game.Get<IIronSourceService>();
        var told = new List<string>();
        // The subscription tells the present state at once, which is the first "False" in the list
        // below.
        adverts.AdPlaying.Subscribe(isPlaying => told.Add($"{isPlaying}"));
        adverts.OnRewardedVideoAdRewarded += placement => told.Add(placement.PlacementName);
        game.StepUntil(() => adverts.IsRewardedVideoAvailableForPlacement("shop_pack"), "An advert");
        Read(game);
        // Collected only from here on, when an advert is ready: it becomes unavailable as it plays
        // and available again afterwards.
        var available = new List<bool>();
        adverts.OnRewardedVideoAvailabilityChanged += available.Add;

        adverts.PlayRewardedVideo("shop_pack");
        Assert.False(adverts.IsRewardedVideoAvailableForPlacement("shop_pack"));
        // Half a second more than the advert's length, so that the reward can be taken.
        game.Step(AdvertScreen.Length + 0.5);
        game.Tap("Take the reward");
        Assert.Equal(["False", "True", "shop_pack", "False"], told);
        Assert.Equal([false, true], available);

        adverts.PlayRewardedVideo("shop_pack");
        game.Step(1);
        game.SavePicture("journey-advert");
        game.Tap(new SkiaSharp.SKPoint(1002, 78));
        // The first four entries belong to the advert watched to its end. This one was closed
        // after a second, so no placement is told between start and end, yet both count as viewed.
        Assert.Equal(["True", "False"], told.Skip(4));
        Assert.Equal(["ad_viewed", "ad_viewed"], Names(Read(game)));

        // A backend without adverts.
        adverts.Initialise(new("", false, false), "");
        // A failed attempt still leaves one event, with the reason in its properties.
        adverts.PlayRewardedVideo("shop_pack");
        var failure = Assert.Single(Read(game));
        Assert.Equal("ad_view_failed", failure.Name);
        Assert.Contains("no advert", (string?)failure.Properties["error"], StringComparison.Ordinal);
    }

    [Fact]
    public void A_file_that_cannot_be_written_stops_nothing_and_is_logged_once()
    {
        // Where the file should be, there is a folder.
        Directory.CreateDirectory(EventPath);
        using var game = PlayHome();
        var analytics = game.Get<IAnalyticsService>();
        // Twenty events in twenty steps give the writing many chances to fail, but a single error
        // may be logged.
        for (var i = 0; i < 20; i++)
        {
            analytics.SendEvent("something");
            game.Step();
        }
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        Assert.Single(game.Log.Errors);
        Assert.StartsWith("Events can't be written", game.Log.Errors.Single(), StringComparison.Ordinal);
    }

    [Fact]
    public void Developers_are_told_apart_and_half_a_property_sends_nothing()
    {
        using var game = PlayHome();
        var analytics = game.Get<IAnalyticsService>();
        Read(game);
        // Keys and values come in pairs, so the third argument has no partner. The event is
        // missing from the file, and an error is logged instead.
        analytics.SendEvent("odd", "key", "value", "key");
        // Data set once goes with later events too: both events below carry the red shirt.
        analytics.SetData("shirt", "red");
        // Without debug the events go to the project "game". The change itself brings a new
        // app_opened, which is why that comes before the event sent here.
        game.Client.Override("""{"debug": false}""");
        analytics.SendEvent("even", "key", "value");
        Assert.Equal([("app_opened", "game", "red", null), ("even", "game", "red", "value")], Read(game).Select(e =>
            (e.Name, (string?)e.Properties["project"], (string?)e.Properties["shirt"], (string?)e.Properties["key"])));
        Assert.Single(game.Log.Errors);
    }
}

/*
 * Builds the screen for live use and for tests. Build hands the view and the waiting page to the
 * loader, which hides the page after loading; the tests skip the loader and give the view a model
 * from Examples.
 */
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>The table of the player's league: as it stands, or as it ended.</summary>
static class LeaderboardScene
{
    public const string Name = "Leaderboard";

    public static SceneObject Build() =>
        new SceneObject(Name, new WaitingPage().Out(out var waiting), new LeaderboardScreenViewModel().Out(out var view))
            .And(new LeaderboardLocationLoader { ViewModel = view, Waiting = waiting });

    [TestScene("leaderboard")]
    static SceneObject Try() => Try(Examples.Table(5), null);

    [TestScene("leaderboard-promoted")]
    static SceneObject TryPromoted() => Try(Examples.Table(2), new(3, PromotionState.Promotion));

    [TestScene("leaderboard-relegated")]
    static SceneObject TryRelegated() => Try(Examples.Table(11), new(5, PromotionState.Relegation));

    [TestScene("leaderboard-stayed")]
    static SceneObject TryStayed() => Try(Examples.Table(5) with { IsExtendedStats = false }, new(4, PromotionState.None));

    [TestScene("leaderboard-lost")]
    static SceneObject TryWithoutTable() => Try(null, new(3, PromotionState.Promotion));

    static LeaderboardScreenViewModel Try(CompetitionLeaderboard? table, LeaderboardBannerModel? banner)
    {
        // A banner means an ended week, so the end of the table is moved into the past to match.
        if (table != null && banner != null)
            table = table with { WeekEnd = DateTime.UtcNow.AddHours(-1) };
        // Without a banner this is true as well, but the button ignores it while the week is on.
        return new() { Model = new(table, Examples.Nameplate, banner) { HasWon = banner?.PromotionState != PromotionState.Relegation } };
    }
}

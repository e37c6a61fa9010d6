/*
 * Supplies made-up but coherent data for test scenes, without a backend. Nameplate is made once
 * and shared, while Pass and Table are built on each call, so that their end times always lie
 * ahead of the present. Table takes the player's name from Nameplate, which ties the two together
 * on a page.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend;

/// <summary>What the test scenes of this area show.</summary>
static class Examples
{
    /// <summary>
    /// The points agree with the results: 8 wins at three and 3 draws at one make 27.
    /// </summary>
    public static PlayerNameplateModel Nameplate { get; } = new()
    {
        Name = "Mirela_K", CompetitionActive = true, LeagueIndex = 4, Points = 27, Wins = 8, Draws = 3, Loses = 2, GoalDifference = 9,
    };

    /// <summary>Twelve levels of a hundred, of which the last two repeat. Four are taken, and the fifth waits.</summary>
    public static ChallengeEventData Pass => new(
        "pass", "Lantern Season", "", CurrentXp: 536, PremiumTrackAccessible: false, "free", "premium",
        [.. Enumerable.Range(1, 12).Select(Level)],
        new(1000, 1200),
        new(EndTime: DateTime.UtcNow.AddDays(12.2)));

    /// <summary>A league of twelve with the player in this place.</summary>
    public static CompetitionLeaderboard Table(int playersPlace)
    {
        // Picked by place % 6, so place 1 gets the second name and each name can come up twice
        // among twelve rows. Markup and a very wide name are among them to try out the labels.
        string[] rivals = ["Juno_B", "tallwing", "<b>Osric</b>", "Pia.V", "WWWWWWWWWWWWWWWWWWWW", "KofiLane"];
        CompetitionLeaderboardEntry[] rows = [.. Enumerable.Range(1, 12).Select(Row)];
        // The ranges leave out their end: places 1, 2 to 3, 4 to 9 and 10 to 12. The last step has
        // no prizes and so gets no ticket, which leaves a player in place 12 with nothing
        // unlocked.
        CompetitionLeaderboardBracket[] brackets =
        [
            new("Champion", rows[..1], [Coins(1), Coins(2), Coins(300)]),
            new("Promotion", rows[1..3], [Coins(2), Coins(150)]),
            new("League 4", rows[3..9], [Coins(80)]),
            new("Relegation", rows[9..], []),
        ];
        return new("Lantern Cup", 4, 2, 6, DateTime.UtcNow.AddDays(3.3), brackets, IsExtendedStats: true);

        // The score is three per win and one per draw: place 2 has 10 wins and 2 draws, so 38 - 6
        // = 32.
        CompetitionLeaderboardEntry Row(int place) =>
            new(place, new(place == playersPlace ? Nameplate.Name : rivals[place % rivals.Length]), 38 - 3 * place, place == playersPlace)
            {
                Wins = 12 - place, Draws = 2, Loses = place, GoalDifference = 21 - 3 * place, Promoted = place <= 3, Relagated = place > 9,
            };
    }

    static BundleRewardItem Coins(int count) => new("GOLD", AssetType.Currency, count);

    /// <summary>
    /// The first rewards of levels 1 to 4 are claimed. The second ones are numbered from 21, so
    /// level 1 has 21 % 6 = 3 there: 420 coins and a ball.
    /// </summary>
    static ChallengeEventLevelData Level(int number) => new(100 * number, Reward(number, number < 5), Reward(number + 20, false));

    /// <summary>Every third level gives several things.</summary>
    static ChallengeEventRewardData Reward(int number, bool isClaimed) => new($"reward-{number}", isClaimed, (number % 6) switch
    {
        3 => [Coins(20 * number), new("ball-02", AssetType.Ball, 1)],
        0 => [new("avatar-04", AssetType.Avatar, 1), new("PACK_TEAM", AssetType.Pack, 2), Coins(20 * number)],
        _ => [Coins(20 * number)],
    });
}

/*
 * Builds the home page for the game, with a loader that feeds an empty view model, and for test
 * scenes, where a fixed model takes the loader's place. The test scenes differ in the poster
 * shown, the matches played and the energy left.
 */
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Home;

/// <summary>The page that players come home to.</summary>
static class HomePage
{
    public static SceneObject Build() => new HomeScreenLocationLoader { ViewModel = new() }.AsScene("Home");

    [TestScene("home")]
    static SceneObject Try() => Try(MatchType.Competitive);

    [TestScene("home-academy")]
    static SceneObject TryAcademy() => Try(MatchType.Academy);

    [TestScene("home-locked")]
    static SceneObject TryLocked() => Try(MatchType.Competitive, played: 1);

    [TestScene("home-no-energy")]
    static SceneObject TryWithoutEnergy() => Try(MatchType.Competitive, energy: 0);

    /// <summary>
    /// The defaults give 3 of 3 matches played and 3 of 5 energy; the scenes change one value at a
    /// time.
    /// </summary>
    static HomeScreenViewModel Try(MatchType mode, int played = 3, int energy = 3)
    {
        // Read once, so that the dates of the cup, the pass and the panels agree with each other.
        var now = DateTime.UtcNow;
        var cup = new CompetitionStatus(
            "cup", "week", "Lantern Cup", 2, 6, 4, 27, new(now.AddDays(-9), now.AddDays(33.3)),
            new(energy, 5, now.AddHours(3.2), now.AddDays(2)));
        string[] lessons = ["first-match", "second-match", "third-match", "fourth-match", "fifth-match", "sixth-match"];
        // Indexes 0 and 1 are completed, which makes stages[2], "third-match", the next lesson.
        AcademyStage[] stages = [.. lessons.Select((id, index) => new AcademyStage(id, index < 2))];
        return new HomeScreenViewModel
        {
            SnapToModePending = mode,
            Model = new()
            {
                NameplateModel = Examples.Nameplate,
                SeasonPassSummary = new(Examples.Pass, now),
                AcademyMatchPanel = new(stages, stages[2], null, static _ => { }),
                TrainingMatchPanel = new(),
                FriendlyMatchPanel = new(),
                CompetitiveMatchPanel = new(cup, now, new(played, 3)),
                NewsExists = true,
            },
        };
    }
}

/*
 * Ties the challenges screen to its route. Build joins the view with its loader, which throws when
 * no pass is active, hence NavigateBackOnError; Try fills the view with made-up data instead.
 */
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>The challenges that fill the season pass.</summary>
static class ChallengesScene
{
    public const string Name = "Challenges", Route = "/frontend/challenges";

    public static SceneObject Build() => new ChallengesScreenLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("challenges")]
    static SceneObject Try()
    {
        var soon = DateTime.UtcNow.AddHours(5.2);
        // With two replacements left, the two active challenges offer a swap; the claimable one
        // doesn't, and the one on cooldown shows the waiting face.
        var challenges = new ChallengeData(2, soon,
        [
            new("run", "Five in a row", "Win 5 duels without losing one", 5, 3, 40, ChallengeState.Active, soon),
            new("legs", "Fresh legs", "Place 10 midfielders", 10, 7, 25, ChallengeState.Active, soon),
            new("clean", "Clean sheet", "Win without conceding a goal", 1, 1, 60, ChallengeState.Claimable, soon),
            new("done", "", "", 1, 1, 60, ChallengeState.Cooldown, soon),
        ]);
        return new ChallengesScreenViewModel { Model = new(Examples.Pass, challenges, replacing: null, static _ => { }) };
    }
}

/*
 * Builds the season pass scene around its loader, and two test scenes that pass example data
 * straight to the view model, without a loader or services.
 */
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The levels of the season pass with their rewards.</summary>
static class SeasonPassScene
{
    public const string Name = "SeasonPass", Route = "/frontend/season-pass";

    public static SceneObject Build() => new SeasonPassScreenLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("season-pass")]
    static SceneObject Try() => Try(Examples.Pass);

    [TestScene("season-pass-owned")]
    static SceneObject TryOwned() => Try(Examples.Pass with { PremiumTrackAccessible = true });

    static SeasonPassScreenViewModel Try(ChallengeEventData pass)
    {
        // No claim is under way here and pressing a reward does nothing. The list starts at the
        // highest level reached, as with the loader's first model.
        var levels = new SeasonPassLevelContainerModel(pass, claiming: null, static (_, _) => { });
        levels.StartingModelIndex = levels.HighestReached;
        return new() { Model = new(new(pass) { ShowButton = !pass.PremiumTrackAccessible }, levels, static () => { }) };
    }
}

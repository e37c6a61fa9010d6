/*
 * Builds the scene for the season popup from a loader with an empty view model; the test scene
 * skips the loader and sets a model directly.
 */
namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>What there is to say about a season.</summary>
static class SeasonInfoPopup
{
    public const string Name = "SeasonInfo", Route = "/frontend/season-info/:seasonId";

    public static SceneObject Build() => new SeasonInfoLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("season-info")]
    static SceneObject Try() =>
        Page(new SeasonInfoViewModel { Model = new("Season 2", Countdown.Until(DateTime.UtcNow.AddDays(217.3)), IsOver: false) });
}

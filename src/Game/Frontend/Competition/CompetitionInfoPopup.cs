/*
 * Builds the popup that explains the cup: Build joins a loader to an empty view, while Try fills
 * the view with a fixed model.
 */
namespace Fieldmark.Game.Frontend.Competition;

/// <summary>Explains the cup that is on.</summary>
static class CompetitionInfoPopup
{
    public const string Name = "CompetitionInfo", Route = "/frontend/competition-info";

    public static SceneObject Build() =>
        new CompetitionInfoPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("competition-info")]
    static SceneObject Try() => Page(new CompetitionInfoPopupViewModel { Model = new("Lantern Cup", 2, 6) });
}

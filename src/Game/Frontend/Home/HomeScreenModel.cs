/*
 * Gathers all that the home page draws into one snapshot, which the loader builds anew on each
 * change and the view model deals out to its panels.
 */
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Frontend.Home;

/// <summary>Who is at home, how far the pass is, and the four ways to play.</summary>
public sealed record HomeScreenModel
{
    public required PlayerNameplateModel NameplateModel { get; init; }

    public required SeasonPassSummaryModel SeasonPassSummary { get; init; }

    public required AcademyMatchPanelModel AcademyMatchPanel { get; init; }

    public required TrainingMatchPanelModel TrainingMatchPanel { get; init; }

    public required FriendlyMatchPanelModel FriendlyMatchPanel { get; init; }

    public required CompetitiveMatchPanelModel CompetitiveMatchPanel { get; init; }

    /// <summary>
    /// When false, the news button goes and the settings button takes its room.
    /// </summary>
    public bool NewsExists { get; init; }

    public Action? OnSettingsClicked { get; init; }

    public Action? OnNewsClicked { get; init; }
}

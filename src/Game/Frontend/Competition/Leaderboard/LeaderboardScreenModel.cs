using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>One week of the player's league.</summary>
/// <param name="Table">Null for an ended week whose table can't be had.</param>
/// <param name="BannerModel">How the week has ended; null while it is on.</param>
public sealed record LeaderboardScreenModel(
    CompetitionLeaderboard? Table, PlayerNameplateModel PlayerNameplateModel, LeaderboardBannerModel? BannerModel)
{
    /// <summary>The ended week has brought the player something.</summary>
    public bool HasWon { get; init; }

    public Action? OnPrizesPressed { get; init; }

    /// <summary>From an ended week the only way leads on.</summary>
    public bool ShowCloseButton => BannerModel == null;

    public bool ShowPromotedRelegatedBanner => BannerModel is { PromotionState: not PromotionState.None };

    public bool ShowPrizesButton => !ShowCloseButton || Table?.HasPrizes == true;
}

/// <summary>Where a week has taken the player.</summary>
/// <param name="LeagueNumber">The league of the next week; 0 when there is none.</param>
public sealed record LeaderboardBannerModel(int LeagueNumber, PromotionState PromotionState);

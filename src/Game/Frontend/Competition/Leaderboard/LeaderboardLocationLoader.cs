/*
 * Adds to the shared week loader what the table needs. BeforeLoad reads the outcome from the
 * parameters, and ModelOf joins it to each table that arrives, so BeforeLoad has to come first.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Frontend.Competition.Prizes;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>Follows the table of a week, and leads on to its prizes.</summary>
public sealed class LeaderboardLocationLoader : CompetitionWeekLoader<LeaderboardScreenViewModel, LeaderboardScreenModel>
{
    IReviewService _reviewService = null!;
    LeaderboardBannerModel? _outcome;

    protected override Button WayOn => ViewModel.PrizesButton;

    void Initialise(IReviewService reviewService) => _reviewService = reviewService;

    protected override Task BeforeLoad(Parameters? parameters)
    {
        var promotion = parameters?.GetParam<PromotionState>("CompetitionPromotionState") ?? PromotionState.None;
        _outcome = new(parameters?.GetParam<int>("CompetitionNextLeague") ?? 0, promotion);
        if (promotion == PromotionState.Promotion)
            _reviewService.CheckDisplayReview(ReviewTrigger.PromotionAwarded);
        return Task.CompletedTask;
    }

    /// <summary>
    /// The outcome is withheld while the week is on, because the model takes a null banner for a
    /// running week. A press opens the prizes if the table has any; otherwise, and without a table,
    /// it collects.
    /// </summary>
    protected override LeaderboardScreenModel ModelOf(CompetitionLeaderboard? table, PlayerNameplateModel nameplate) =>
        new(table, nameplate, HasEnded ? _outcome : null)
        {
            HasWon = HasRewards,
            OnPrizesPressed = table?.HasPrizes == true ? () => OpenDialog(CompetitionWeeklyPrizesScene.Route, SameWeek) : Collect,
        };
}

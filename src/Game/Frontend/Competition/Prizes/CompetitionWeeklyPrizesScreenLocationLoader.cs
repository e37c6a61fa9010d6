/*
 * Feeds the week's table, the nameplate and the inherited HasEnded, HasRewards and Collect into
 * the model of the prizes page, and gives the base loader the collect button as its WayOn.
 */
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>Follows the prizes of a week.</summary>
public sealed class CompetitionWeeklyPrizesScreenLocationLoader
    : CompetitionWeekLoader<CompetitionWeeklyPrizesViewModel, CompetitionWeeklyPrizesModel>
{
    protected override Button WayOn => ViewModel.CollectButton;

    protected override CompetitionWeeklyPrizesModel ModelOf(CompetitionLeaderboard? table, PlayerNameplateModel nameplate) =>
        new(table, nameplate, HasEnded, HasRewards, Collect);
}

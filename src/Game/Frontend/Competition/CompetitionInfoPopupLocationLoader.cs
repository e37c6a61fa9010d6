/*
 * Turns each status of the cup into a model for the popup. A status that is missing, or whose
 * schedule is not active at network time, becomes an error instead.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition;

/// <summary>Follows the cup, and closes when it is over.</summary>
public sealed class CompetitionInfoPopupLocationLoader : BaseScreenLocationLoader<CompetitionInfoPopupViewModel, CompetitionInfoPopupModel>
{
    ICompetitionService _competition = null!;
    INetworkTimeService _networkTime = null!;

    void Initialise(ICompetitionService competition, INetworkTimeService networkTime) =>
        (_competition, _networkTime) = (competition, networkTime);

    /// <summary>
    /// Null fails the comparison with true as well, so it throws too. A throw inside Select reaches
    /// the subscriber as an error and ends the stream.
    /// </summary>
    protected override Task<IObservable<CompetitionInfoPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_competition.OnCompetitionStatusChanged.Select(status =>
            status?.Schedule.IsActive(_networkTime.Date) == true
                ? new CompetitionInfoPopupModel(status.DisplayName, status.CurrentWeek, status.TotalWeekCount)
                : throw new ExpiredDataException("status")));
}

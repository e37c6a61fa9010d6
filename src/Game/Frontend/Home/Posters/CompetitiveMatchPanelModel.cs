/*
 * Gathers what the cup's poster needs from the competition status, the clock and the lock status,
 * with switches that hide parts of it.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Frontend.Competition;
using Fieldmark.Game.Frontend.Seasons;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The cup as its poster shows it.</summary>
public sealed record CompetitiveMatchPanelModel : MatchPanelModel
{
    /// <summary>
    /// The order counts: LeaguePlate has to be set before ShowInfoButton reads it. An initialiser
    /// that replaces LeaguePlate later leaves ShowInfoButton as it was.
    /// </summary>
    public CompetitiveMatchPanelModel(CompetitionStatus? status, DateTime now, LockStatus? lockStatus)
    {
        (LeaguePlate, SeasonNameplate) = (new(status, now), new(status, now));
        (CompetitionEnergy, LockStatus, ShowInfoButton) = (status?.Energy, lockStatus, LeaguePlate.IsActive);
    }

    public LeaguePanelModel LeaguePlate { get; init; }

    public SeasonNameplateModel SeasonNameplate { get; }

    public CompetitionEnergy? CompetitionEnergy { get; }

    public LockStatus? LockStatus { get; }

    public bool ShowInfoButton { get; }

    public bool ShowInfoPanel { get; init; } = true;

    public bool ShowEnergyPanel { get; init; } = true;

    public Action? OnLockedButtonClicked { get; init; }
}

using Message = Games.Corvane.TesselMobilePresentation.V1.CompetitionStatus;

namespace Fieldmark.Client.PlayerState;

/// <summary>The competition that is on, and the player's place in it.</summary>
/// <param name="Schedule">Has both a start and an end.</param>
/// <param name="Energy">Null when the player may play as often as they like.</param>
public sealed record CompetitionStatus(
    string Id, string WeekId, string DisplayName, int CurrentWeek, int TotalWeekCount, int CurrentLeague, int CurrentPoints,
    Schedule Schedule, CompetitionEnergy? Energy)
{
    public static CompetitionStatus From(Message message) => new(
        message.Id,
        message.WeekId,
        message.DisplayName,
        message.CurrentWeek,
        message.TotalWeekCount,
        message.CurrentLeague,
        message.CurrentPoints,
        new((message.Schedule?.StartTime).Required(), (message.Schedule?.EndTime).Required()),
        message.Energy is { } energy
            ? new(energy.CurrentEnergy, energy.MaximumEnergy, energy.MoreEnergyAt?.ToDateTime(), energy.EnergyGainWindowEnd?.ToDateTime())
            : null);
}

/// <summary>How many competitive matches the player may play now.</summary>
/// <param name="EnergyGainWindowEndTime">After this, no more energy comes.</param>
public sealed record CompetitionEnergy(int Current, int Max, DateTime? NextEnergyTime, DateTime? EnergyGainWindowEndTime);

/// <summary>Competitive play opens after a number of matches.</summary>
public sealed record LockStatus(int MatchesPlayed, int MatchesRequired)
{
    public bool IsLocked => MatchesPlayed < MatchesRequired;
}

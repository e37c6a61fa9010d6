namespace Fieldmark.Client.PlayerState.Competition;

/// <summary>The weekly competition. When a week has ended, its table opens by itself.</summary>
public interface ICompetitionService
{
    /// <summary>Yields at once; null while there is no competition.</summary>
    IObservable<CompetitionStatus?> OnCompetitionStatusChanged { get; }

    /// <summary>The table of the player's league in one week, whenever it changes; null when the backend sent none.</summary>
    IObservable<CompetitionLeaderboard?> WatchLeaderboard(string competitionID, string weekID, bool showExtendedStats);
}

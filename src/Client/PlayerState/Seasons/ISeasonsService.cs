namespace Fieldmark.Client.PlayerState.Seasons;

/// <summary>
/// The seasons of the game, by the backend's time. Every stream yields at once; before the seasons have arrived, none of them.
/// </summary>
public interface ISeasonsService
{
    /// <summary>Those that have begun.</summary>
    IObservable<Season[]?> AllActiveAndPreviousSeasons { get; }

    /// <summary>The last one that has begun.</summary>
    IObservable<Season?> ActiveOrPreviousSeason { get; }

    IObservable<Season[]?> AllActiveSeasons { get; }

    /// <summary>The first of those that are on.</summary>
    IObservable<Season?> ActiveSeason { get; }

    IObservable<Season[]?> AllSeasons { get; }

    /// <summary>Whether players can read more about a season.</summary>
    IObservable<bool> IsInfoPopupAvailable { get; }

    IObservable<bool> HasLoaded { get; }
}

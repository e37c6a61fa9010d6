namespace Fieldmark.Client.Navigation;

public delegate void LocationChanged(Uri url, Parameters? parameters);

/// <summary>Where the player is in the game: a history of addresses, as in a browser. Every change of the screen starts here.</summary>
public interface INavigationService
{
    event LocationChanged? OnLocationChanged;

    /// <summary>Number of entries, those that <see cref="Forward"/> leads to included.</summary>
    int Length { get; }

    void Back();

    void Forward();

    /// <summary>Goes to an address, given in full or as seen from the present one. Entries that lay ahead are dropped.</summary>
    void PushState(string url, Parameters? parameters = null);

    /// <summary>Keeps the present entry; below a popup or an overlay also its screen, since nobody could leave it otherwise.</summary>
    void DeleteHistoryExceptCurrent();

    void DeleteHistoryWhere(Predicate<HistoryState> predicate);

    /// <summary>Forgets the last entry before the present one if the predicate is true for the two.</summary>
    void DeletePreviousWhere(Func<HistoryState, HistoryState, bool> predicate);
}

/*
 * Holds the visited addresses in one list, with an index for the current one that is -1 while the
 * list is empty. Pushing and stepping move the index before they raise OnLocationChanged, so a
 * handler that navigates again starts from the new address. The deletions keep the current entry,
 * correct the index and raise nothing.
 */
namespace Fieldmark.Client.Navigation;

/// <summary>Keeps the history and tells whoever follows it. The first address is resolved against the base URL.</summary>
public sealed class NavigationService(INavigationCustomScheme customScheme, ISceneSelector scenes) : INavigationService
{
    readonly List<HistoryState> _history = [];
    int _currentIndex = -1;

    public event LocationChanged? OnLocationChanged;

    public int Length => _history.Count;

    public void Back() => Go(-1);

    public void Forward() => Go(1);

    public void PushState(string url, Parameters? parameters = null)
    {
        var resolved = new Uri(_currentIndex < 0 ? new Uri(customScheme.GetBaseUrl()) : _history[_currentIndex].URL, url);
        // Every address can keep something for when the player comes back to it.
        parameters ??= new();
        if (scenes.IsPopup(resolved) && !parameters.TryGetParam<bool>("DialogOverlay", out _))
            parameters.TryAdd("Dialog", true);
        // With A, B, C and the player back on B, pushing D drops C and leaves A, B, D.
        _history.RemoveRange(_currentIndex + 1, Length - _currentIndex - 1);
        _history.Add(new HistoryState(resolved, parameters));
        _currentIndex++;
        OnLocationChanged?.Invoke(resolved, parameters);
    }

    public void DeleteHistoryExceptCurrent()
    {
        var first = Math.Max(0, _currentIndex);
        // A popup keeps the screen beneath it: with A, B and a popup as current, first goes from 2
        // to 1, so B and the popup stay and the index becomes 1.
        while (first > 0 && LiesOverAScreen(_history[first]))
            first--;
        _history.RemoveRange(_currentIndex + 1, Length - _currentIndex - 1);
        _history.RemoveRange(0, first);
        _currentIndex -= first;

        static bool LiesOverAScreen(HistoryState state) =>
            state.Parameters is { } parameters && (parameters.GetParam<bool>("Dialog") || parameters.GetParam<bool>("DialogOverlay"));
    }

    public void DeleteHistoryWhere(Predicate<HistoryState> predicate)
    {
        for (var i = 0; i < Length; i++)
        {
            if (i == _currentIndex || !predicate(_history[i]))
                continue;
            _history.RemoveAt(i);
            if (i < _currentIndex)
                _currentIndex--;
            // The next entry has slid into this place and must be tested too.
            i--;
        }
    }

    public void DeletePreviousWhere(Func<HistoryState, HistoryState, bool> predicate)
    {
        // The index goes down with the removal, so it still points at the same entry.
        if (_currentIndex > 0 && predicate(_history[_currentIndex - 1], _history[_currentIndex]))
            _history.RemoveAt(--_currentIndex);
    }

    void Go(int offset)
    {
        var target = _currentIndex + offset;
        if (target < 0 || target >= Length)
            return;
        _currentIndex = target;
        OnLocationChanged?.Invoke(_history[target].URL, _history[target].Parameters);
    }
}

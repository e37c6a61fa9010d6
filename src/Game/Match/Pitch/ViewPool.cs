namespace Fieldmark.Game.Match.Pitch;

/// <summary>Keeps a view for every card that is shown. Those of cards that have left wait, hidden, for the next ones.</summary>
sealed class ViewPool<TKey, TView>(SceneObject container, Func<TView> template) where TKey : notnull where TView : Component
{
    readonly Dictionary<TKey, TView> _shown = [];
    readonly Stack<TView> _spares = [];

    public IReadOnlyCollection<TView> Shown => _shown.Values;

    public TView? Find(TKey key) => _shown.GetValueOrDefault(key);

    public TView Spawn(TKey key)
    {
        var view = _spares.TryPop(out var spare) ? spare : template();
        container.Add(view);
        view.Object.Active = true;
        return _shown[key] = view;
    }

    /// <summary>Forgets the cards that don't stay. Their views can be seen until they are handed back.</summary>
    public List<(TKey Key, TView View)> TakeLeaving(Func<TKey, bool> stays)
    {
        var leaving = _shown.Where(entry => !stays(entry.Key)).Select(static entry => (entry.Key, entry.Value)).ToList();
        foreach (var (key, _) in leaving)
            _shown.Remove(key);
        return leaving;
    }

    public void HandBack(TView view)
    {
        view.Object.Active = false;
        _spares.Push(view);
    }
}

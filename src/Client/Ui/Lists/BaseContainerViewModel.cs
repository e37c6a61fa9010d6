using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Lists;

/// <summary>
/// Shows a short list with one view for each entry: the view at a place shows the entry at that place, whatever it showed before.
/// Views that are not needed are hidden and come first when more are needed again; none is ever destroyed.
/// </summary>
public abstract class BaseContainerViewModel<TViewModelClass, TModelClass, T> : Component, IViewModel<TModelClass?>
    where TViewModelClass : Component, IViewModel<T>
    where TModelClass : BaseContainerModel<T>
{
    readonly List<TViewModelClass> _active = [], _spawned = [];
    TModelClass? _model;
    bool _collected;

    /// <summary>Where the views live: below its own object, unless it is given another. Those that are there already are used first.</summary>
    public SceneObject Container { get => field ?? Object; init; }

    /// <summary>Makes a new view; without it only those that are there already are used.</summary>
    public Func<TViewModelClass>? Template { get; init; }

    public virtual TModelClass? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value == null || Container.IsDestroyed)
                return;
            OnBeforeProcessChildren();
            SpawnChildren(value.Models ?? []);
            OnAfterProcessChildren();
        }
    }

    /// <summary>The views that are shown, in the order of the entries.</summary>
    public IReadOnlyList<TViewModelClass> ActiveViewModels => _active;

    /// <summary>Gives the entries to their views from the last to the first.</summary>
    protected virtual bool ReverseModelAssignment => false;

    protected virtual void OnBeforeProcessChildren() { }
    protected virtual void OnBeforeChildLayout(TViewModelClass view, T model) { }
    protected virtual void OnAfterChildLayout(TViewModelClass view, T model) { }
    protected virtual void OnAfterProcessChildren() { }

    /// <summary>A view is shown that was not shown before.</summary>
    protected virtual void OnChildSpawned(TViewModelClass view) { }

    /// <summary>A view is about to be hidden.</summary>
    protected virtual void OnChildDespawned(TViewModelClass view) { }

    protected override void Start() => Collect();

    void SpawnChildren(IReadOnlyList<T> models)
    {
        Collect();
        for (var i = models.Count; i < _active.Count; i++)
        {
            OnChildDespawned(_active[i]);
            _active[i].Object.Active = false;
        }
        if (_active.Count > models.Count)
            _active.RemoveRange(models.Count, _active.Count - models.Count);
        while (_active.Count < models.Count)
        {
            if (_active.Count == _spawned.Count)
            {
                if (Template == null)
                    break;
                var spawned = Template();
                Container.Add(spawned);
                _spawned.Add(spawned);
            }
            var view = _spawned[_active.Count];
            if (view.IsDestroyed)
                break;
            _active.Add(view);
            view.Object.Active = true;
            OnChildSpawned(view);
        }
        var count = Math.Min(_active.Count, models.Count);
        for (var i = 0; i < count; i++)
        {
            var at = ReverseModelAssignment ? count - 1 - i : i;
            OnBeforeChildLayout(_active[at], models[at]);
            _active[at].Model = models[at];
            OnAfterChildLayout(_active[at], models[at]);
        }
    }

    void Collect()
    {
        if (_collected)
            return;
        _collected = true;
        foreach (var child in Container.Children)
        {
            if (child.Get<TViewModelClass>() is not { } view)
                continue;
            child.Active = false;
            _spawned.Add(view);
        }
    }
}

using System.Reactive;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.Ui.Lists;

/// <summary>
/// Scrolls through a list of any length with a few views. Entry i always belongs to view i modulo the number of views, so scrolling
/// only changes those whose entry has left, and a jump costs no more than filling the screen.
/// </summary>
public abstract class BaseLargeCapacityContainerViewModel<TViewModelClass, TModelClass, T> : ScrollView, IViewModel<TModelClass?>
    where TViewModelClass : Component, IViewModel<T?>
    where TModelClass : BaseLargeCapacityContainerModel<T>
{
    /// <summary>Part of the visible length by which a view may lie outside before it gets another entry.</summary>
    const double RecycleThreshold = 0.2;

    const int Nothing = -1;

    readonly List<(TViewModelClass View, int Index)> _pool = [];
    readonly List<TViewModelClass> _spares = [];
    readonly Subject<Unit> _modelsShifted = new();
    BaseLargeCapacityContainerViewModel<TViewModelClass, TModelClass, T>? _copied;
    IDisposable? _copying;
    TModelClass? _model;
    int _first;
    double _offset;
    bool _collected;

    /// <summary>Makes a new view.</summary>
    public required Func<TViewModelClass> Template { get; init; }

    /// <summary>Length of one entry along the list.</summary>
    public float PrefabSize { get; set; } = 100;

    public float Spacing { get; set; }

    /// <summary>Free space before and after every entry.</summary>
    public float Padding { get; set; }

    /// <summary>Free space after the last entry.</summary>
    public float EndPadding { get; set; }

    public LargeCapacityContainerDirectionType DirectionType { get; set; } = LargeCapacityContainerDirectionType.Vertical;

    /// <summary>How many times the views must cover the visible part.</summary>
    public float MinPoolCoverage { get; set; } = 1;

    public int MinPoolSize { get; set; } = 10;

    /// <summary>Length from one entry to the next.</summary>
    public float PrefabSizeFullSize => PrefabSize + Spacing + 2 * Padding;

    public bool IsVertical => DirectionType == LargeCapacityContainerDirectionType.Vertical;

    /// <summary>Number of views there are for the present list.</summary>
    public int PoolSize => _pool.Count;

    /// <summary>Views have been given entries. It comes a frame later, and once for all of them.</summary>
    public IObservable<Unit> OnModelsShifted => _modelsShifted.ThrottleFrame(Runtime);

    public TModelClass? Model
    {
        get => _model;
        set
        {
            var previousSize = _model?.Models.Count ?? 0;
            _model = value;
            OnBeforeProcessChildren();
            if (value != null)
                ShowModel(value, previousSize);
            OnAfterProcessChildren();
        }
    }

    int Count => _model?.Models.Count ?? 0;

    Axis Along => IsVertical ? Axis.Vertical : Axis.Horizontal;

    double Visible => Along.Of(Object.Size);

    public override double LengthOf(Axis axis) =>
        axis == Along ? Math.Max(0, (double)PrefabSizeFullSize * Count - Spacing + EndPadding) : axis.Of(Object.Size);

    /// <summary>The view of an entry, while it has one.</summary>
    public TViewModelClass? ViewOf(int index) => _pool.Find(slot => slot.Index == index).View;

    /// <summary>Shows what another list shows, entry by entry, and follows its scrolling instead of the player.</summary>
    public void CopyContainer(BaseLargeCapacityContainerViewModel<TViewModelClass, TModelClass, T> other)
    {
        StopCopying();
        (PrefabSize, Spacing, Padding, DirectionType) = (other.PrefabSize, other.Spacing, other.Padding, other.DirectionType);
        (MinPoolCoverage, MinPoolSize) = (other.MinPoolCoverage, other.MinPoolSize);
        _copied = other;
        other.Scrolled += Follow;
        _copying = other.OnModelsShifted.Subscribe(_ => FollowModel());
        FollowModel();
    }

    public override void OnBeginDrag(Engine.Pointers.PointerData pointer)
    {
        if (_copied == null)
            base.OnBeginDrag(pointer);
    }

    public override void OnScroll(Engine.Pointers.PointerData pointer)
    {
        if (_copied == null)
            base.OnScroll(pointer);
    }

    protected virtual void OnBeforeProcessChildren() { }

    protected virtual void OnAfterProcessChildren() { }

    protected override void Awake()
    {
        (Horizontal, Vertical) = (!IsVertical, IsVertical);
        Object.Resized += Fill;
    }

    protected override void OnDestroy()
    {
        Object.Resized -= Fill;
        StopCopying();
    }

    protected override void PlaceContent()
    {
        if (Shift())
            _modelsShifted.OnNext(Unit.Default);
        PlaceViews();
    }

    void ShowModel(TModelClass model, int previousSize)
    {
        if (model.StartingModelIndex > 0 || previousSize < 1 || _pool.Count < WantedPoolSize())
        {
            BuildPool();
            if (model.StartingModelIndex > 0)
            {
                var half = (int)Math.Round(Visible / PrefabSizeFullSize * 0.5, MidpointRounding.ToEven);
                var start = Math.Max(0, model.StartingModelIndex - half);
                model.StartingModelIndex = Math.Min(start, Math.Max(0, Count - _pool.Count));
                // Near the end the views reach further back than what is visible.
                ScrollTo(Along, (double)start * PrefabSizeFullSize);
            }
        }
        // A list that got shorter than what was shown shows its end.
        if (OffsetOf(Along) > EndOf(Along))
            ScrollTo(Along, EndOf(Along));
        Shift();
        // The entries may be new objects although their places are the same.
        for (var i = 0; i < _pool.Count; i++)
            Bind(i, _pool[i].Index);
        PlaceViews();
        _modelsShifted.OnNext(Unit.Default);
    }

    int WantedPoolSize()
    {
        var stride = Math.Max(1, PrefabSizeFullSize);
        // Enough to cover the visible part at every offset, and what was asked for on top.
        var covering = Math.Max((int)Math.Ceiling(Visible / stride) + 1, (int)Math.Ceiling(Visible * MinPoolCoverage / stride));
        return Math.Min(Count, Math.Max(MinPoolSize, covering));
    }

    void Fill()
    {
        if (_model == null || _pool.Count >= WantedPoolSize())
            return;
        BuildPool();
        PlaceContent();
    }

    void BuildPool()
    {
        var content = Content ?? (Content = Object.Add(new SceneObject("Content")));
        if (!_collected)
        {
            _collected = true;
            foreach (var child in content.Children)
                if (child.Get<TViewModelClass>() is { } view)
                    _spares.Add(view);
        }
        var wanted = WantedPoolSize();
        for (var i = _pool.Count - 1; i >= wanted; i--)
        {
            _spares.Insert(0, _pool[i].View);
            _pool.RemoveAt(i);
        }
        while (_pool.Count < wanted)
        {
            TViewModelClass view;
            if (_spares.Count > 0)
            {
                view = _spares[0];
                _spares.RemoveAt(0);
            }
            else
            {
                view = Template();
                content.Add(view);
            }
            _pool.Add((view, Nothing));
        }
        foreach (var spare in _spares)
            spare.Object.Active = false;
        // Which view an entry belongs to depends on their number.
        for (var i = 0; i < _pool.Count; i++)
            _pool[i] = _pool[i] with { Index = Nothing };
    }

    /// <summary>Gives views whose entries are out of sight the ones that come into it.</summary>
    bool Shift()
    {
        if (_pool.Count == 0)
            return false;
        double stride = PrefabSizeFullSize, offset = OffsetOf(Along), margin = RecycleThreshold * Visible;
        // On the way to the end the views at the start move on as soon as they are well out of sight, and the other way round,
        // so that entries are ready before they are seen.
        if (offset >= _offset)
            _first = Math.Max(_first, (int)Math.Ceiling((offset - margin) / stride) - 1);
        else
            _first = Math.Min(_first, (int)Math.Floor((offset + Visible + margin) / stride) - _pool.Count + 1);
        _offset = offset;
        // After a jump the visible part counts.
        _first = Math.Clamp(
            _first, Math.Min((int)Math.Ceiling((offset + Visible) / stride) - _pool.Count, (int)Math.Floor(offset / stride)),
            (int)Math.Floor(offset / stride));
        var last = Math.Max(0, Count - _pool.Count);
        _first = Math.Clamp(_first, 0, last);
        var changed = false;
        for (var i = 0; i < _pool.Count; i++)
        {
            var index = _first + i;
            var slot = index % _pool.Count;
            if (_pool[slot].Index == index)
                continue;
            Bind(slot, index);
            changed = true;
        }
        return changed;
    }

    void Bind(int slot, int index)
    {
        var view = _pool[slot].View;
        if (index < 0 || index >= Count)
        {
            view.Model = default;
            view.Object.Active = false;
            _pool[slot] = (view, Nothing);
            return;
        }
        _pool[slot] = (view, index);
        view.Object.Active = true;
        view.Model = _model!.Models[index];
    }

    /// <summary>Places are counted from what is visible: counted from the start of a long list they would lose precision.</summary>
    void PlaceViews()
    {
        foreach (var (view, index) in _pool)
            if (index != Nothing)
                view.Object.Arrange(Along, (float)(index * (double)PrefabSizeFullSize + Padding - OffsetOf(Along)), PrefabSize);
    }

    void Follow() => ScrollTo(Along, _copied!.OffsetOf(Along));

    void FollowModel()
    {
        if (_model != _copied!.Model)
            Model = _copied.Model;
        Follow();
    }

    void StopCopying()
    {
        if (_copied == null)
            return;
        _copied.Scrolled -= Follow;
        _copying?.Dispose();
        _copied = null;
    }
}

using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Dragging;

/// <summary>Something that can be dragged, at once or after it was held for a while.</summary>
public sealed class DraggableElement : Component, IPointerPress, IPointerRelease, IBeginDrag, IDrag, IEndDrag
{
    readonly BehaviorSubject<PointerData?> _dragState = new(null);
    readonly Subject<Unit> _clicked = new();
    IItemDragService? _itemDragService;
    IDisposable? _holding, _telling;
    bool _dragging, _potentialClick, _simulatingDrag;

    /// <summary>Where the element is taken. It lets pointers through while the element is dragged, so that targets below are met.</summary>
    public HitArea? DragCollider { get; set; }

    /// <summary>Whether a drag may pass from another element to this one, and from this one on.</summary>
    public bool CanStealDrag { get; set; }

    /// <summary>A press that lasts starts the drag, whether the pointer moves or not.</summary>
    public bool ActivateOnHold { get; set; }

    /// <summary>Seconds until a press is a drag.</summary>
    public float HoldDelay { get; set; }

    /// <summary>The drag only counts while the pointer is outside the element.</summary>
    public bool RequireDragOutOfBounds { get; set; }

    /// <summary>The pointer that drags this, with every move, or none.</summary>
    public IObservable<PointerData?> RawDragState => _dragState;

    public IObservable<PointerData?> DragState =>
        _dragState.Select(pointer => RequireDragOutOfBounds && pointer?.Over == Object ? null : pointer);

    public IObservable<bool> Dragging => DragState.Select(static pointer => pointer != null).DistinctUntilChanged();

    /// <summary>Let go before a hold became a drag.</summary>
    public IObservable<Unit> Clicked => _clicked;

    public void Initialise(IItemDragService itemDragService) => _itemDragService = itemDragService;

    public void OnBeginDrag(PointerData pointer)
    {
        _simulatingDrag = false;
        StartDrag(pointer);
    }

    public void OnDrag(PointerData pointer)
    {
        if (_dragging)
            _dragState.OnNext(pointer);
    }

    public void OnEndDrag(PointerData pointer) => ResetDrag();

    public void OnPress(PointerData pointer)
    {
        if (!ActivateOnHold)
            return;
        _simulatingDrag = true;
        if (!(HoldDelay > 0))
        {
            StartDrag(pointer);
            return;
        }
        _potentialClick = true;
        _holding = Observable.Timer(TimeSpan.FromSeconds(HoldDelay), Runtime.MainThread).Subscribe(_ => StartDrag(pointer));
    }

    public void OnRelease(PointerData pointer)
    {
        if (!ActivateOnHold)
            return;
        if (_potentialClick)
            _clicked.OnNext(Unit.Default);
        _potentialClick = false;
        if (_simulatingDrag)
            ResetDrag();
    }

    protected override void Start() => _telling = Dragging.Subscribe(dragging =>
    {
        if (dragging)
            _itemDragService?.DragStarted(Object);
        else
            _itemDragService?.DragEnded(Object);
    });

    protected override void OnEnable() => SetCollider(true);

    protected override void OnDisable()
    {
        ResetDrag();
        SetCollider(false);
    }

    protected override void OnDestroy()
    {
        ResetDrag();
        _telling?.Dispose();
    }

    void StartDrag(PointerData pointer)
    {
        if (_dragging)
            return;
        (_dragging, _potentialClick) = (true, false);
        _dragState.OnNext(pointer);
        SetCollider(false);
    }

    void ResetDrag()
    {
        _holding?.Dispose();
        _holding = null;
        if (!_dragging)
            return;
        (_dragging, _potentialClick) = (false, false);
        _dragState.OnNext(null);
        SetCollider(true);
    }

    void SetCollider(bool enabled)
    {
        if (DragCollider is { IsDestroyed: false })
            DragCollider.Enabled = enabled;
    }
}

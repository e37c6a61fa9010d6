/*
 * Keeps the dragged object and the hovered target, each in a subject that gives new subscribers
 * its latest value. The two are set independently and meet only in HoveredItem.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Engine.Dragging;

/// <summary>The one place where sources and targets of a drag meet.</summary>
public sealed class ItemDragService : IItemDragService
{
    readonly BehaviorSubject<SceneObject?> _draggedItem = new(null), _hoveredItem = new(null);

    public IObservable<SceneObject?> DraggedItem => _draggedItem;

    /// <summary>
    /// With the pointer already over A, A appears once a drag starts, and null when it ends.
    /// </summary>
    public IObservable<SceneObject?> HoveredItem =>
        _hoveredItem.CombineLatest(_draggedItem, static (hovered, dragged) => dragged == null ? null : hovered).DistinctUntilChanged();

    public void DragStarted(SceneObject item) => _draggedItem.OnNext(item);

    public void DragEnded(SceneObject item)
    {
        if (_draggedItem.Value == item)
            _draggedItem.OnNext(null);
    }

    public void HoverStarted(SceneObject item) => _hoveredItem.OnNext(item);

    public void HoverEnded(SceneObject item)
    {
        // If B is entered before A is left, A's late end must not clear B.
        if (_hoveredItem.Value == item)
            _hoveredItem.OnNext(null);
    }
}

/*
 * Checks, before the base handles a drag, whether the pointer has come over another element that
 * may take it. If so, the old source is told of the end, the pointer's Dragged is switched, and
 * the new one is told of the beginning. The base then already meets the new source.
 */
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Dragging;

/// <summary>Lets a drag pass from one element to another that the pointer comes over, if both allow it.</summary>
public sealed class DragInputModule : PointerModule
{
    SceneObject? _lastDragSource, _lastDragTarget;
    bool _stealEnabled;

    protected internal override void Drag(PointerData pointer)
    {
        if (pointer is { IsDragging: true, Dragged: { } source })
            Steal(pointer, source);
        base.Drag(pointer);
    }

    void Steal(PointerData pointer, SceneObject source)
    {
        if (source != _lastDragSource)
        {
            (_lastDragSource, _lastDragTarget) = (source, null);
            _stealEnabled = source.GetInParents<DraggableElement>()?.CanStealDrag ?? false;
        }
        // A target that refuses is remembered too, so its parents are searched again only after
        // Over or the source has changed.
        if (!_stealEnabled || pointer.Over == _lastDragTarget)
            return;
        _lastDragTarget = pointer.Over;
        if (pointer.Over?.GetInParents<DraggableElement>() is not { IsLive: true, CanStealDrag: true } thief || thief.Object == source)
            return;
        Send<IEndDrag>(source, pointer, static (c, p) => c.OnEndDrag(p));
        pointer.Dragged = thief.Object;
        Send<IBeginDrag>(thief.Object, pointer, static (c, p) => c.OnBeginDrag(p));
    }
}

/*
 * Reports to the drag service when a pointer comes and goes, and publishes dropped objects to
 * subscribers. Until Initialise is called the hover reports do nothing, while drops are still
 * published.
 */
using System.Reactive.Subjects;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Dragging;

/// <summary>Something that things can be dropped on.</summary>
public sealed class DragTarget : Component, IDrop, IPointerEnter, IPointerExit
{
    readonly Subject<SceneObject> _droppedItem = new();
    IItemDragService? _itemDragService;

    /// <summary>Everything that is dropped here.</summary>
    public IObservable<SceneObject> DroppedItem => _droppedItem;

    public void Initialise(IItemDragService itemDragService) => _itemDragService = itemDragService;

    public void OnEnter(PointerData pointer) => _itemDragService?.HoverStarted(Object);

    public void OnExit(PointerData pointer) => ResetHover();

    public void OnDrop(PointerData pointer)
    {
        if (pointer.Dragged != null)
            _droppedItem.OnNext(pointer.Dragged);
    }

    /// <summary>
    /// Ends the hover without waiting for an exit, or the service could go on naming a disabled
    /// target.
    /// </summary>
    protected override void OnDisable() => ResetHover();

    protected override void OnDestroy() => ResetHover();

    void ResetHover() => _itemDragService?.HoverEnded(Object);
}

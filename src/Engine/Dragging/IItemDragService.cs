namespace Fieldmark.Engine.Dragging;

/// <summary>Knows what is being dragged and what it is held over.</summary>
public interface IItemDragService
{
    /// <summary>Begins with the present one, or none.</summary>
    IObservable<SceneObject?> DraggedItem { get; }

    /// <summary>The target under the pointer, and none while nothing is dragged.</summary>
    IObservable<SceneObject?> HoveredItem { get; }

    void DragStarted(SceneObject item);
    void DragEnded(SceneObject item);
    void HoverStarted(SceneObject item);
    void HoverEnded(SceneObject item);
}

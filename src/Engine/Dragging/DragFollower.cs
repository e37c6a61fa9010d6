using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Dragging;

/// <summary>
/// Keeps its object under the finger while an element is dragged: on a plane of the space that it lies in, or simply on the stage.
/// Afterwards the object goes back to where it was, unless somebody has accepted it.
/// </summary>
public sealed class DragFollower : Component
{
    IDisposable? _following;
    Vector3? _startingPosition;
    bool _dragging;

    public DraggableElement? DraggableElement { get; init; }

    /// <summary>The space in which the object moves; found among its parents unless set.</summary>
    public Perspective? World { get; set; }

    /// <summary>Upright on the plane of the drag.</summary>
    public Vector3 MovementNormal { get; init; } = Vector3.UnitZ;

    /// <summary>Where the plane lies, seen from the object's place at the start.</summary>
    public Vector3 MovementPlaneOffset { get; init; }

    /// <summary>Leaves the object where it is when the drag ends.</summary>
    public void ClearStartPosition() => _startingPosition = null;

    protected override void OnEnable() => _following = DraggableElement?.DragState.Subscribe(Follow);

    protected override void OnDisable()
    {
        _following?.Dispose();
        ResetFollow();
    }

    void Follow(PointerData? pointer)
    {
        if (pointer == null)
        {
            ResetFollow();
            return;
        }
        if (!_dragging)
            (_startingPosition, _dragging) = (Object.LocalPosition, true);
        World ??= Object.GetInParents<Perspective>();
        if (World == null)
        {
            if (Object.Parent is { } parent)
                Object.LocalPosition = new Vector3(parent.FromStage(pointer.Position), Object.Elevation);
            return;
        }
        var origin = Object.Parent == null || Object.Parent == World.Object ? default : World.PositionOf(Object.Parent, Vector2.Zero);
        if (World.Hit(pointer.Position, origin + (_startingPosition ?? default) + MovementPlaneOffset, MovementNormal) is { } point)
            World.Place(Object, point);
    }

    void ResetFollow()
    {
        if (!_dragging)
            return;
        _dragging = false;
        if (_startingPosition is { } start)
            Object.LocalPosition = start;
        _startingPosition = null;
    }
}

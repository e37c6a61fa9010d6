using Fieldmark.Engine.Dragging;

namespace Fieldmark.Game.Match.Hand;

/// <summary>
/// While a card is held, the pointer counts as over it in all the room that its preview takes in the hand. Higher up it is pulled out.
/// </summary>
sealed class HandCardColliderAdjustment : Component
{
    static readonly Vector2 AdjustedSize = new(HandCardPreviewViewModel.Width, 500);

    readonly HitArea _area;

    public HandCardColliderAdjustment(HitArea area, DraggableElement dragElement)
    {
        _area = area;
        dragElement.RawDragState.Subscribe(pointer => area.Size = pointer == null ? null : AdjustedSize);
    }

    public bool Interactable
    {
        get => _area.Enabled;
        set => _area.Enabled = value;
    }

    /// <summary>Whether a point of the stage is over the held card, also where its neighbour lay on it a moment ago.</summary>
    public bool Contains(Vector2 point)
    {
        var distance = Vector2.Abs(Object.FromStage(point) - Object.Size / 2);
        return distance.X <= AdjustedSize.X / 2 && distance.Y <= AdjustedSize.Y / 2;
    }
}

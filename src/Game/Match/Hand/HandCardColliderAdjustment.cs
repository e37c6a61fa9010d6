using Fieldmark.Engine.Dragging;

namespace Fieldmark.Game.Match.Hand;

/// <summary>While a card is held, the pointer counts as over it in all the room that its preview takes.</summary>
sealed class HandCardColliderAdjustment : Component
{
    static readonly Vector2 AdjustedSize = new(310, 480);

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
}

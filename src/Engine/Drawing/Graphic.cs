namespace Fieldmark.Engine.Drawing;

/// <summary>Something that can be seen. It is drawn after its parent's graphics and before its children's.</summary>
public abstract class Graphic : Component
{
    SKColor _colour = SKColors.White;

    /// <summary>The colour of a plain thing, the tint of a picture.</summary>
    public SKColor Colour
    {
        get => _colour;
        set
        {
            if (_colour == value)
                return;
            _colour = value;
            ColourChanged();
        }
    }

    /// <summary>Opacity alone, from 0 to 1.</summary>
    public float Alpha
    {
        get => _colour.Alpha / 255f;
        set => Colour = _colour.WithAlpha((byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f));
    }

    /// <summary>Draws into the space of the object: (0, 0) is its upper left corner, the size its lower right one.</summary>
    protected internal abstract void Draw(Painter painter, Vector2 size);

    /// <summary>
    /// What drawing may touch, in the object's own space. Whoever draws beyond the object says so here, or is cut off early.
    /// </summary>
    protected internal virtual SKRect GetBounds() => Object.Rect;

    /// <summary>To be called when <see cref="GetBounds"/> has another answer for the same size.</summary>
    protected void BoundsChanged()
    {
        if (IsPlaced)
            Object.InvalidateBounds();
    }

    protected virtual void ColourChanged() { }
}

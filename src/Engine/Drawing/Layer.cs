namespace Fieldmark.Engine.Drawing;

/// <summary>Fades its object and everything below it as one picture, and can make all of it deaf to the pointer.</summary>
public sealed class Layer : DrawEffect
{
    /// <summary>Opacity from 0 to 1.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Whether widgets below can be used. Off, they still catch the pointer.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the pointer meets anything below. Off, it goes through.</summary>
    public bool BlocksPointer { get; set; } = true;

    protected internal override bool Begin(Painter painter)
    {
        if (Alpha <= 0.002f)
            return false;
        if (Alpha < 0.998f)
            painter.SaveLayer(Object.Bounds, Alpha);
        return true;
    }

    protected internal override bool LetsThrough(Vector2 point) => BlocksPointer;
}

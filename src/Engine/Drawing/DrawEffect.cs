namespace Fieldmark.Engine.Drawing;

/// <summary>Changes how its object and everything below it are drawn.</summary>
public abstract class DrawEffect : Component
{
    /// <summary>Called before the object is drawn, in its own space. Answers whether there is anything to draw.</summary>
    protected internal abstract bool Begin(Painter painter);

    /// <summary>Called afterwards, unless there was nothing to draw. Whatever was saved on the canvas is restored by itself.</summary>
    protected internal virtual void End(Painter painter) { }

    /// <summary>What can be touched once the effect is applied.</summary>
    protected internal virtual SKRect Adjust(SKRect bounds) => bounds;

    /// <summary>Whether a pointer at this point of the object can reach it and what lies below it.</summary>
    protected internal virtual bool LetsThrough(Vector2 point) => true;
}

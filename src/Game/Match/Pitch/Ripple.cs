/*
 * Draws staggered rings from a single glide that runs from 0 to 1. Play restarts the glide, and
 * Draw derives each ring's age, radius, width and opacity from it. The graphic is enabled only
 * while the glide is below 1.
 */
namespace Fieldmark.Game.Match.Pitch;

/// <summary>Rings that spread from the middle of their object to its edge and fade.</summary>
sealed class Ripple : Graphic
{
    const float Lag = 0.18f;

    readonly Glide _spread;

    public Ripple()
    {
        Enabled = false;
        _spread = new Glide(this, spread => Enabled = spread < 1, 1);
    }

    public int Count { get; init; } = 1;

    /// <summary>The radius at which a ring begins.</summary>
    public float From { get; init; }

    public async Task Play(SKColor colour, float seconds)
    {
        Colour = colour;
        _spread.Set(0);
        await _spread.To(1, seconds, Ease.Linear);
        Destroyed.ThrowIfCancellationRequested();
    }

    /// <summary>
    /// The widest stroke is 36, so at most 18 of it lies outside a ring's radius.
    /// </summary>
    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, 20, 20);

    protected override void Draw(Painter painter, Vector2 size)
    {
        for (var ring = 0; ring < Count; ring++)
        {
            // Stretched so that the last ring ends with the glide: with three rings the ages are
            // 1.36, 1.36 - 0.18 and 1.36 - 0.36 at its end, and the last begins at about 0.26.
            var age = _spread.Value * (1 + Lag * (Count - 1)) - Lag * ring;
            if (age is <= 0 or >= 1)
                continue;
            var colour = Colour.WithAlpha((byte)(Colour.Alpha * (1 - age)));
            var radius = float.Lerp(From, size.X / 2, Ease.Out(age));
            painter.Canvas.DrawCircle(size.X / 2, size.Y / 2, radius, painter.Stroke(colour, float.Lerp(36, 10, age)));
        }
    }
}

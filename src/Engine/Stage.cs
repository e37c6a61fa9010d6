namespace Fieldmark.Engine;

/// <summary>The 1080 x 1920 units in which every screen is laid out, and where they lie in the window: centred, as large as fits.</summary>
public sealed class Stage
{
    public const float Width = 1080, Height = 1920;

    /// <summary>Size of the window's picture in pixels.</summary>
    public SKSizeI Window { get; private set; } = new((int)Width, (int)Height);

    /// <summary>Pixels per unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>Where the stage's upper left corner lies in the window, in pixels.</summary>
    public SKPoint Offset { get; private set; }

    /// <summary>
    /// The part of the window that it fills. Whole pixels only: in one that the stage covers in part, every screen would shine through the
    /// one above it.
    /// </summary>
    public SKRect Pixels
    {
        get
        {
            var (left, top) = (MathF.Ceiling(Math.Max(0, Offset.X - 0.01f)), MathF.Ceiling(Math.Max(0, Offset.Y - 0.01f)));
            return new SKRect(left, top, Window.Width - left, Window.Height - top);
        }
    }

    /// <summary>Draws what is seen beside the stage when the window has another shape, in units of the stage.</summary>
    public Action<SKCanvas>? Surround { get; set; }

    public void Resize(int width, int height)
    {
        Window = new SKSizeI(width, height);
        var (across, down) = (width / Width, height / Height);
        Scale = Math.Min(across, down);
        // Few windows have quite its shape. Less than a pixel on either side would be a dark line, so there it reaches beyond the others.
        if (Math.Max(width - Width * Scale, height - Height * Scale) < 2)
            Scale = Math.Max(across, down);
        Offset = new SKPoint((width - Width * Scale) / 2, (height - Height * Scale) / 2);
    }

    public SKPoint FromWindow(SKPoint pixels) => new((pixels.X - Offset.X) / Scale, (pixels.Y - Offset.Y) / Scale);

    public Vector2 ToWindow(Vector2 units) => units * Scale + new Vector2(Offset.X, Offset.Y);
}

namespace Fieldmark.Game.App.Start;

/// <summary>
/// The rings behind the start screen. The window shows them alone while the game is put together, so they cost next to nothing.
/// </summary>
public static class StartRings
{
    static readonly SKColor Sky = new(0xff4a1c50);

    static readonly (float Radius, uint Colour)[] Discs =
        [(890, 0xff6e1f56), (732, 0xff982d54), (592, 0xffc4404d), (462, 0xffe95f44), (342, 0xffff8a45), (232, 0xffffc057)];

    /// <summary>In units of the stage.</summary>
    public static void Draw(SKCanvas canvas)
    {
        canvas.DrawColor(Sky);
        using var paint = new SKPaint { IsAntialias = true };
        foreach (var (radius, colour) in Discs)
        {
            paint.Color = new SKColor(colour);
            canvas.DrawCircle(540, 820, radius, paint);
        }
    }
}

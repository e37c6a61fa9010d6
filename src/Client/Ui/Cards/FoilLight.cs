using Fieldmark.Art;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Knows how far the stripes of a foil have moved on something that is tilted.</summary>
public static class FoilLight
{
    /// <param name="matrix">The one with which the object is being drawn: it tells at once when nothing is tilted.</param>
    public static float ShiftOf(in Matrix4x4 matrix, SceneObject item)
    {
        if (matrix is { M12: 0, M13: 0, M21: 0, M23: 0 })
            return 0;
        // The way down stays what it is when a card turns about its upright axis, and so tells the turn on the spot.
        var place = item.ToStage();
        var degrees = Degrees(-place.M21, place.M22) + Degrees(place.M13, new Vector2(place.M11, place.M12).Length())
            + Degrees(place.M23, new Vector2(place.M21, place.M22).Length());
        // Steps too small to be seen would only cost new shaders.
        return MathF.Round(degrees * Foil.ShiftPerDegree * 2) / 2;
    }

    static float Degrees(float opposite, float adjacent) => float.RadiansToDegrees(MathF.Atan2(opposite, adjacent));
}

/// <summary>What an object is painted with that is made of foil.</summary>
sealed class FoilPaint : IDisposable
{
    readonly SKPaint _paint = new() { IsAntialias = true };
    (Foil? Foil, Vector2 Corner, float Shift) _made;

    public SKPaint For(SceneObject item, Foil? foil, Painter painter)
    {
        var (corner, shift) = (item.Corner, FoilLight.ShiftOf(painter.Matrix, item));
        if (_made == (foil, corner, shift))
            return _paint;
        _made = (foil, corner, shift);
        _paint.Shader?.Dispose();
        _paint.Shader = foil?.CreateShader(new SKPoint(corner.X, corner.Y), shift);
        return _paint;
    }

    public void Dispose() => _paint.Dispose();
}

/// <summary>Prints a label in foil.</summary>
public sealed class FoilPrint(Label label) : DrawEffect
{
    readonly FoilPaint _paint = new();

    /// <summary>None prints the label in its own colour.</summary>
    public Foil? Foil { get; set; }

    protected override bool Begin(Painter painter)
    {
        label.Paint = Foil == null ? null : _paint.For(label, Foil, painter);
        return true;
    }

    protected override void OnDestroy() => _paint.Dispose();
}

/// <summary>An edge of a card in foil.</summary>
public sealed class FoilEdge(SKPath outline) : Graphic
{
    readonly FoilPaint _paint = new();

    public Foil? Foil { get; set; }

    protected override void Draw(Painter painter, Vector2 size) => painter.Canvas.DrawPath(outline, _paint.For(Object, Foil, painter));

    protected override void OnDestroy() => _paint.Dispose();
}

namespace Fieldmark.Engine.Text;

/// <summary>A text with every letter in its place. It never changes; measuring and drawing it allocate nothing.</summary>
public sealed class TextLayout
{
    /// <summary>
    /// Skia takes ink from the edges of dark letters and adds some to bright ones, so that dark words would look a weight lighter.
    /// This many pixels around black ones make up for it at every size.
    /// </summary>
    const float DarkEdge = 0.65f;

    /// <summary>Skia tells this many shades of letters apart too; each costs their pictures once.</summary>
    const int Shades = 8;

    readonly FontLibrary _fonts;
    readonly TextStyle _style;

    internal TextLayout(FontLibrary fonts, TextStyle style)
    {
        _fonts = fonts;
        _style = style;
    }

    /// <summary>The room that the text takes: its widest line and the height of all its lines.</summary>
    public SKSize Size { get; internal init; }

    public int LineCount { get; internal init; }

    /// <summary>What the text was shrunk to; 1 when it fits as it is.</summary>
    public float Scale { get; internal init; }

    /// <summary>Whether the text ends early, with an ellipsis.</summary>
    public bool IsCut { get; internal init; }

    internal Letters[] Parts { get; init; } = [];
    internal Icon[] Icons { get; init; } = [];
    internal Region[] Links { get; init; } = [];
    internal SKPoint[] Carets { get; init; } = [];
    internal long LastUse { get; set; }

    /// <summary>Draws the text with its upper left corner at this point. A colour replaces the style's, not that of marked runs.</summary>
    public void Draw(SKCanvas canvas, float x, float y, SKColor? colour = null)
    {
        var (paint, plain) = (_fonts.Paint, colour ?? _style.Colour);
        foreach (var part in Parts)
        {
            paint.Color = part.Colour ?? plain;
            SetEdge(paint, canvas);
            canvas.DrawText(part.Blob, x, y, paint);
        }
        paint.Style = SKPaintStyle.Fill;
        foreach (var icon in Icons)
        {
            paint.Color = icon.Colour ?? plain;
            DrawIcon(canvas, icon, x, y, paint);
        }
        foreach (var link in Links)
        {
            paint.Color = link.Colour ?? plain;
            canvas.DrawRect(x + link.Bounds.Left, y + link.Underline, link.Bounds.Width, link.Thickness, paint);
        }
    }

    /// <summary>Draws the text in one paint, whatever its style and its markup say: for metal, shadows and masks.</summary>
    public void Draw(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        foreach (var part in Parts)
            canvas.DrawText(part.Blob, x, y, paint);
        foreach (var icon in Icons)
            DrawIcon(canvas, icon, x, y, paint);
    }

    /// <summary>The id of the link at this point of the text, measured from its upper left corner.</summary>
    public string? LinkAt(float x, float y)
    {
        foreach (var link in Links)
        {
            if (link.Bounds.Contains(x, y))
                return link.Id;
        }
        return null;
    }

    /// <summary>Where a caret before this character stands: the middle of its line's height. Only plain texts know.</summary>
    public SKPoint CaretAt(int index) => Carets.Length == 0 ? default : Carets[Math.Clamp(index, 0, Carets.Length - 1)];

    /// <summary>The character before which a caret set at this point stands. Only plain texts know.</summary>
    public int IndexAt(float x, float y)
    {
        var nearest = 0;
        var smallest = float.MaxValue;
        for (var i = 0; i < Carets.Length; i++)
        {
            // The line counts before the place in it.
            var distance = Math.Abs(Carets[i].Y - y) * 1000 + Math.Abs(Carets[i].X - x);
            if (distance < smallest)
                (smallest, nearest) = (distance, i);
        }
        return nearest;
    }

    static void SetEdge(SKPaint paint, SKCanvas canvas)
    {
        var ink = paint.Color;
        var brightness = (0.2126f * ink.Red + 0.7152f * ink.Green + 0.0722f * ink.Blue) / 255;
        var darkness = MathF.Round((1 - brightness) * Shades) / Shades;
        paint.Style = darkness > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        if (darkness == 0)
            return;
        var matrix = canvas.TotalMatrix;
        var pixelsPerUnit = new Vector2(matrix.ScaleX, matrix.SkewY).Length() / matrix.Persp2;
        paint.StrokeWidth = pixelsPerUnit > 0 ? DarkEdge * darkness / pixelsPerUnit : 0;
    }

    static void DrawIcon(SKCanvas canvas, Icon icon, float x, float y, SKPaint paint)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.DrawPath(icon.Path, paint);
        canvas.Restore();
    }

    internal sealed record Letters(SKTextBlob Blob, SKColor? Colour);

    internal sealed record Icon(SKPath Path, SKColor? Colour);

    internal sealed record Region(SKRect Bounds, string Id, SKColor? Colour, float Underline, float Thickness);
}

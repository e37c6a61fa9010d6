using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Fieldmark.Art;

/// <summary>Turns the few letters that belong to pictures (shirt numbers, crests, the names on special cards) into outlines.</summary>
static class Lettering
{
    static readonly SKTypeface Numbers = Load("numbers.ttf");
    static readonly SKTypeface Names = Load("names.ttf");

    /// <summary>Digits or capitals in the heavy face, centred on the origin, standing on the baseline.</summary>
    public static SKPath Number(string text, float size)
    {
        using var font = new SKFont(Numbers, size) { Hinting = SKFontHinting.None };
        var path = font.GetTextPath(text);
        path.Offset(-font.MeasureText(text) / 2, 0);
        return path;
    }

    /// <summary>A name in capitals, centred on the origin, standing on the baseline, as wide as the width at most.</summary>
    public static SKPath Name(string text, float mostSize, float width)
    {
        const float unit = 100;
        text = text.ToUpperInvariant();
        using var font = new SKFont(Names, unit) { Hinting = SKFontHinting.None };
        using var shaper = new SKShaper(Names); // brings the kerning, which shows at this size
        var shaped = shaper.Shape(text, font);
        using var outline = new SKPathBuilder();
        for (var i = 0; i < shaped.Codepoints.Length; i++)
        {
            using var glyph = font.GetGlyphPath((ushort)shaped.Codepoints[i]);
            if (glyph is not null)
                outline.AddPath(glyph, shaped.Points[i].X, shaped.Points[i].Y);
        }
        var path = outline.Detach();
        var bounds = path.TightBounds;
        if (bounds.IsEmpty)
            return path;
        var scale = Math.Min(mostSize / unit, width / bounds.Width);
        path.Transform(SKMatrix.CreateTranslation(-bounds.MidX, 0).PostConcat(SKMatrix.CreateScale(scale, scale)));
        return path;
    }

    static SKTypeface Load(string resource)
    {
        using var stream = typeof(Lettering).Assembly.GetManifestResourceStream(resource)!;
        return SKTypeface.FromStream(stream);
    }
}

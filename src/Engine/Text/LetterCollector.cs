namespace Fieldmark.Engine.Text;

/// <summary>Gathers placed glyphs into one blob for each colour, so that most texts are drawn in one call.</summary>
sealed class LetterCollector : IDisposable
{
    readonly List<(SKColor? Colour, SKTextBlobBuilder Builder)> _builders = [];
    readonly List<ushort> _glyphs = [];
    readonly List<SKPoint> _points = [];

    public void Add(ushort glyph, SKPoint point)
    {
        _glyphs.Add(glyph);
        _points.Add(point);
    }

    /// <summary>Closes what was added since the last run, all of it in one font.</summary>
    public void EndRun(FontFile file, float size, SKColor? colour)
    {
        if (_glyphs.Count > 0)
        {
            using var font = new SKFont(file.Typeface, size)
            {
                Subpixel = true,
                LinearMetrics = true,
                Hinting = SKFontHinting.None,
                Edging = SKFontEdging.Antialias,
            };
            BuilderFor(colour).AddPositionedRun(_glyphs.ToArray(), font, _points.ToArray());
        }
        _glyphs.Clear();
        _points.Clear();
    }

    public TextLayout.Letters[] Build() =>
        [.. _builders.Select(b => (b.Colour, Blob: b.Builder.Build())).Where(b => b.Blob != null)
            .Select(b => new TextLayout.Letters(b.Blob!, b.Colour))];

    SKTextBlobBuilder BuilderFor(SKColor? colour)
    {
        foreach (var (known, builder) in _builders)
        {
            if (known == colour)
                return builder;
        }
        var added = new SKTextBlobBuilder();
        _builders.Add((colour, added));
        return added;
    }

    public void Dispose()
    {
        foreach (var (_, builder) in _builders)
            builder.Dispose();
    }
}

using System.Text;
using HarfBuzzSharp;
using SkiaSharp.HarfBuzz;

namespace Fieldmark.Engine.Text;

/// <summary>One font, as Skia draws it and as HarfBuzz shapes it. Its file is opened when a character is first looked for in it.</summary>
sealed class FontFile(string name, Func<(SKTypeface? Typeface, Blob? Data, int Index)> open, IGameLogger log) : IDisposable
{
    SKTypeface? _typeface;
    Font? _shaper;
    bool _opened;

    public SKTypeface Typeface => _typeface!;

    public Font Shaper => _shaper!;

    public float UnitsPerEm { get; private set; } = 1000;

    /// <summary>What the size of a text is multiplied with in this font, so that scripts look equally large side by side.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Height of capitals as a part of the size.</summary>
    public float CapHeight { get; private set; } = 0.7f;

    public static FontFile FromFile(string name, string path, float scale, IGameLogger log) => new(name, () => File.Exists(path)
        ? (SKTypeface.FromFile(path), Blob.FromFile(path), 0)
        : default, log) { Scale = scale };

    public static FontFile FromSystem(SKTypeface typeface, IGameLogger log) => new(typeface.FamilyName, () =>
        (typeface, typeface.OpenStream(out var index).ToHarfBuzzBlob(), index), log);

    public bool Has(Rune character) => IsOpen() && Shaper.TryGetNominalGlyph(character.Value, out _);

    public bool IsOpen()
    {
        if (_opened)
            return _shaper != null;
        _opened = true;
        try
        {
            Open();
        }
        catch (Exception e)
        {
            Report(e.Message);
        }
        return _shaper != null;
    }

    void Open()
    {
        (_typeface, var data, var index) = open();
        using var blob = data;
        if (_typeface == null || blob == null || _typeface.GlyphCount == 0)
        {
            Report("The file is missing or broken.");
            return;
        }
        using var face = new Face(blob, index);
        UnitsPerEm = face.UnitsPerEm;
        using var font = new SKFont(_typeface, 1000);
        if (font.Metrics.CapHeight > 0)
            CapHeight = font.Metrics.CapHeight / 1000;
        _shaper = new Font(face);
        _shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        _shaper.SetFunctionsOpenType();
    }

    void Report(string reason) => log.Error($"Font \"{name}\" can't be used. {reason}");

    public void Dispose()
    {
        _shaper?.Dispose();
        _typeface?.Dispose();
        _shaper = null;
        _typeface = null;
    }
}

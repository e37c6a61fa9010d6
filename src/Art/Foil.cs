using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The shiny materials: a diagonal row of hard-edged stripes that moves when the card tilts.</summary>
public sealed class Foil
{
    public static readonly Foil Silver = new(0xf2f5fb, 0xcdd4e2, 0xeef1f8, 0xb4bdd0, 0xdfe4ef, 0xfbfcfe, 0xc3cbdb, 0xeef1f8);
    public static readonly Foil Prism =
        new(0xff86bd, 0xffb454, 0xffe680, 0x7fe6c2, 0x6fcdff, 0xa99cff, 0xff86bd, 0xffb454, 0xffe680, 0x7fe6c2);
    public static readonly Foil Gold = new(0xffe9a8, 0xf7c548, 0xfff4cf, 0xe2a52a, 0xffdf86, 0xfff4cf, 0xf0b93a, 0xffe9a8);
    public static readonly Foil Mint = new(0xc9f7e4, 0x7fe0bd, 0xe6fff5, 0x4cc9a0, 0xa5efd3, 0xe6fff5, 0x66d6b0, 0xc9f7e4);
    public static readonly Foil Sea = new(0xbfe9ff, 0x63bff2, 0xe3f6ff, 0x2f93d6, 0x94d8fb, 0xe3f6ff, 0x45a9e6, 0xbfe9ff);
    public static readonly Foil Ember = new(0xffc9b0, 0xff7a52, 0xffe3d6, 0xe23c4f, 0xff9d7c, 0xffe3d6, 0xf2584e, 0xffc9b0);

    /// <summary>The same for letters on bright paper.</summary>
    public static readonly Foil MintInk = new(0x1f9a78, 0x0f7a5c, 0x2bb08a, 0x0b6650, 0x1f9a78, 0x2bb08a, 0x0f7a5c, 0x178a6a);
    public static readonly Foil SeaInk = new(0x1f7fb8, 0x0d5f96, 0x2b90d3, 0x115081, 0x1f7fb8, 0x2b90d3, 0x0d5f96, 0x1f7fb8);
    public static readonly Foil EmberInk = new(0xd9304a, 0xa01c48, 0xf0503f, 0xb3244a, 0xd9304a, 0x8b1f49, 0xe0443f, 0xb3244a);
    public static readonly Foil GoldInk = new(0xb07a10, 0x8a5a00, 0xc98f1d, 0x7a4d00, 0xb07a10, 0xc98f1d, 0x8a5a00, 0xa86f08);

    /// <summary>How far the stripes move for each degree that the card is tilted.</summary>
    public const float ShiftPerDegree = 6;

    /// <summary>The way across all stripes, on a card of 630 x 880.</summary>
    public static readonly SKPoint Along = new(CardLayout.Width, CardLayout.Height * 0.8f);

    readonly SKColor[] _stripes;

    Foil(params ReadOnlySpan<uint> values) => _stripes = Inks.Run(values);

    public static Foil? Of(Finish finish) => finish switch
    {
        Finish.Mint => Mint,
        Finish.Sea => Sea,
        Finish.Ember => Ember,
        Finish.Gold => Gold,
        _ => null,
    };

    public IReadOnlyList<SKColor> Stripes => _stripes;

    /// <summary>The stripes as a shader, for letters. The origin is where the letters' own space begins on the card.</summary>
    public SKShader CreateShader(SKPoint origin, float shift = 0)
    {
        var colours = new SKColor[2 * _stripes.Length];
        var places = new float[colours.Length];
        for (var i = 0; i < colours.Length; i++)
            (colours[i], places[i]) = (_stripes[i / 2], (i + 1) / 2 / (float)_stripes.Length);
        var moved = SKMatrix.CreateTranslation(Along.X / Along.Length * shift - origin.X, Along.Y / Along.Length * shift - origin.Y);
        return SKShader.CreateLinearGradient(default, Along, colours, places, SKShaderTileMode.Repeat, moved);
    }

    /// <summary>
    /// Covers what the canvas is limited to with the stripes of a card of 630 x 880, moved along their diagonal. They are drawn as
    /// shapes: a gradient with hard stops costs ten times as much and has no smooth edges.
    /// </summary>
    public void Draw(SKCanvas canvas, float shift = 0)
    {
        using var brush = new Brush(canvas);
        Draw(brush, shift);
    }

    internal void Draw(Brush brush, float shift = 0)
    {
        var length = Along.Length;
        var width = length / _stripes.Length;
        using var _ = brush.Placed(0, 0, degrees: MathF.Atan2(Along.Y, Along.X) * 180 / MathF.PI);
        // Each stripe reaches a little under the next one, so that no seams shine through.
        var first = (int)MathF.Floor((-CardLayout.Width / 2 - shift) / width);
        var last = (int)MathF.Ceiling((length * 1.2f - shift) / width);
        for (var i = first; i <= last; i++)
            brush.Box(
                i * width + shift, -length, width + 2, 2 * length, _stripes[(i % _stripes.Length + _stripes.Length) % _stripes.Length]);
    }
}

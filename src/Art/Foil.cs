using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The shiny materials: a diagonal row of hard-edged stripes that moves when the card tilts.</summary>
public sealed class Foil
{
    public static readonly Foil Silver = new(0xf2f5fb, 0xcdd4e2, 0xeef1f8, 0xb4bdd0, 0xdfe4ef, 0xfbfcfe, 0xc3cbdb, 0xeef1f8);
    public static readonly Foil Prism = new(0xff86bd, 0xffb454, 0xffe680, 0x7fe6c2, 0x6fcdff, 0xa99cff, 0xff86bd, 0xffb454, 0xffe680, 0x7fe6c2);
    public static readonly Foil Gold = new(0xffe9a8, 0xf7c548, 0xfff4cf, 0xe2a52a, 0xffdf86, 0xfff4cf, 0xf0b93a, 0xffe9a8);
    public static readonly Foil Mint = new(0xc9f7e4, 0x7fe0bd, 0xe6fff5, 0x4cc9a0, 0xa5efd3, 0xe6fff5, 0x66d6b0, 0xc9f7e4);
    public static readonly Foil Sea = new(0xbfe9ff, 0x63bff2, 0xe3f6ff, 0x2f93d6, 0x94d8fb, 0xe3f6ff, 0x45a9e6, 0xbfe9ff);
    public static readonly Foil Ember = new(0xffc9b0, 0xff7a52, 0xffe3d6, 0xe23c4f, 0xff9d7c, 0xffe3d6, 0xf2584e, 0xffc9b0);

    /// <summary>How far the stripes move for each degree that the card is tilted.</summary>
    public const float ShiftPerDegree = 6;

    private readonly SKColor[] colours;
    private readonly float[] stops;

    private Foil(params ReadOnlySpan<uint> values)
    {
        var stripes = Inks.Run(values);
        colours = new SKColor[stripes.Length * 2];
        stops = new float[colours.Length];
        for (var i = 0; i < stripes.Length; i++)
        {
            colours[2 * i] = colours[2 * i + 1] = stripes[i];
            stops[2 * i] = (float)i / stripes.Length;
            stops[2 * i + 1] = (float)(i + 1) / stripes.Length;
        }
    }

    public static Foil? Of(Finish finish) => finish switch
    {
        Finish.Mint => Mint,
        Finish.Sea => Sea,
        Finish.Ember => Ember,
        Finish.Gold => Gold,
        _ => null,
    };

    /// <summary>The stripes across a card of 630 x 880, moved along their diagonal. Dispose it after use.</summary>
    public SKShader Shader(float shift = 0)
    {
        // The diagonal runs from one corner to a point at four fifths of the other side.
        var (x, y) = (shift * 0.667f, shift * 0.745f);
        return SKShader.CreateLinearGradient(new SKPoint(x, y), new SKPoint(CardLayout.Width + x, CardLayout.Height * 0.8f + y), colours, stops, SKShaderTileMode.Repeat);
    }
}

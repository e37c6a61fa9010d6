using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The colours that the drawings share, and how they are mixed.</summary>
public static class Inks
{
    public static readonly SKColor Ink = new(0xff1d1029);
    public static readonly SKColor Ground = new(0xff2a1538);
    public static readonly SKColor Panel = new(0xff3a2050);
    public static readonly SKColor Chalk = new(0xfff7f3fa);
    public static readonly SKColor Flare = new(0xffff5a36);
    public static readonly SKColor Sky = new(0xff45b8f0);
    public static readonly SKColor Lamp = new(0xffffd447);
    public static readonly SKColor LampLip = new(0xffd99e12);
    public static readonly SKColor Go = new(0xff37cf9b);

    /// <summary>What every shadow is tinted with.</summary>
    public static readonly SKColor Shadow = new(0xff2a1040);

    /// <summary>The ring colours behind a big moment, from the outside to the inside.</summary>
    public static readonly IReadOnlyList<SKColor> Dusk = Run(
        0x6e1644, 0x8b1f49, 0xad2f4c, 0xd0454a, 0xec6245, 0xff8444, 0xffa94d, 0xffd06a);

    /// <summary>Even steps from one colour to another, both included: a run of rings in any colour.</summary>
    public static SKColor[] Steps(SKColor from, SKColor to, int count = 8)
    {
        var steps = new SKColor[count];
        for (var i = 0; i < count; i++)
            steps[i] = Mix(from, to, (float)i / Math.Max(1, count - 1));
        return steps;
    }

    /// <summary>Steps that pass through the hues between two colours. Mixed, hues that lie far apart would turn to mud.</summary>
    public static SKColor[] StepsOfHue(SKColor from, SKColor to, int count)
    {
        from.ToHsv(out var hue, out var saturation, out var value);
        to.ToHsv(out var lastHue, out var lastSaturation, out var lastValue);
        // The short way around the circle.
        var turn = (lastHue - hue + 540) % 360 - 180;
        var steps = new SKColor[count];
        for (var i = 0; i < count; i++)
        {
            var part = i / (count - 1f);
            steps[i] = SKColor.FromHsv(
                (hue + turn * part + 360) % 360, float.Lerp(saturation, lastSaturation, part), float.Lerp(value, lastValue, part));
        }
        return steps;
    }

    public static SKColor Mix(SKColor from, SKColor to, float share) => new(
        Between(from.Red, to.Red, share), Between(from.Green, to.Green, share), Between(from.Blue, to.Blue, share), from.Alpha);

    /// <summary>An opaque colour with the given opacity.</summary>
    public static SKColor At(this SKColor colour, float opacity) => colour.WithAlpha((byte)Math.Round(255 * opacity));

    /// <summary>How far apart two colours look; below about 0.1 one vanishes in front of the other.</summary>
    public static float Distance(SKColor one, SKColor other)
    {
        var (l1, a1, b1) = Perceived(one);
        var (l2, a2, b2) = Perceived(other);
        return MathF.Sqrt((l1 - l2) * (l1 - l2) + (a1 - a2) * (a1 - a2) + (b1 - b2) * (b1 - b2));
    }

    internal static SKColor[] Run(params ReadOnlySpan<uint> values)
    {
        var colours = new SKColor[values.Length];
        for (var i = 0; i < values.Length; i++)
            colours[i] = new SKColor(0xff000000 | values[i]);
        return colours;
    }

    static byte Between(byte from, byte to, float share) => (byte)MathF.Round(from + (to - from) * share);

    // Oklab: equal distances there look equally different to the eye.
    static (float Lightness, float GreenRed, float BlueYellow) Perceived(SKColor colour)
    {
        static float Linear(byte value) => MathF.Pow(value / 255f, 2.2f);
        float r = Linear(colour.Red), g = Linear(colour.Green), b = Linear(colour.Blue);
        var l = MathF.Cbrt(0.4122f * r + 0.5363f * g + 0.0514f * b);
        var m = MathF.Cbrt(0.2119f * r + 0.6807f * g + 0.1074f * b);
        var s = MathF.Cbrt(0.0883f * r + 0.2817f * g + 0.6300f * b);
        return (0.2105f * l + 0.7936f * m - 0.0041f * s, 1.9780f * l - 2.4286f * m + 0.4506f * s, 0.0259f * l + 0.7828f * m - 0.8087f * s);
    }
}

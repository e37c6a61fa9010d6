using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>The colours of a special wave. Stub, rings and edge of rarer cards keep the material of their tier.</summary>
/// <param name="Paper">Behind names and texts.</param>
/// <param name="Ground">Behind the footballer.</param>
/// <param name="Letters">Surnames and the names of abilities.</param>
/// <param name="Text">Everything else that is to be read.</param>
/// <param name="Lights">What the picture is screened with.</param>
public sealed record WaveInks(
    SKColor Paper, SKColor Ground, SKColor Rings, SKColor Stub, SKColor Letters, SKColor Text, SKColor Lights)
{
    /// <summary>An evening match under lanterns.</summary>
    public static readonly WaveInks Lantern = new(
        new(0xff16235f), new(0xff2440a0), new(0xff3a62d8), new(0xff0d1540), new(0xffffc057), new(0xfffff1d6), new(0xffff9a4a));
}

/*
 * Records the time between updates in a ring of 120 samples and draws them as bars over coloured
 * bands. Update writes at _writeIndex and moves it on, so the index then points at the oldest
 * sample, from which Draw starts at the left.
 */
using System.Globalization;

namespace Fieldmark.Client.Platform.Overlay;

/// <summary>How long the last frames took, in front of bands that say how good that is.</summary>
public sealed class FPSGraph : Graphic
{
    /// <summary>In tenths of a millisecond.</summary>
    static readonly int[] MSBarriers = [100, 160, 330, 500];
    /// <summary>
    /// One colour for each gap between neighbouring barriers, so there must be one fewer than
    /// barriers.
    /// </summary>
    static readonly SKColor[] MSColours = [Palette.GoLip, Palette.LampLip, Palette.FlareLip];

    readonly int[] _samples = new int[120];
    int _writeIndex;
    long? _last;

    public Label? FpsText { get; init; }

    protected override void Update()
    {
        var clock = Runtime.TimeProvider;
        var now = clock.GetTimestamp();
        // Tenths of a millisecond: 16.7 ms gives 167, and 10000 / 167 shows as 59.88 fps. The
        // first frame has no predecessor and counts as 0.
        var sample = (int)(clock.GetElapsedTime(_last ?? now, now).TotalMilliseconds * 10);
        _last = now;
        _samples[_writeIndex] = sample;
        _writeIndex = (_writeIndex + 1) % _samples.Length;
        FpsText?.Text = string.Format(
            CultureInfo.InvariantCulture, "{0:0.00} fps (Target {1})", 10000.0 / sample, Runtime.FrameRate.Target);
    }

    protected override void Draw(Painter painter, Vector2 size)
    {
        var (shortest, longest) = (MSBarriers[0], MSBarriers[^1]);
        // Maps 100 to the bottom and 500 to the full height, so 300 lies halfway; samples beyond
        // are held at the edges.
        float HeightOf(int sample) => size.Y * (Math.Clamp(sample, shortest, longest) - shortest) / (longest - shortest);

        for (var i = 0; i < MSColours.Length; i++)
            painter.Canvas.DrawRect(
                new SKRect(0, size.Y - HeightOf(MSBarriers[i + 1]), size.X, size.Y - HeightOf(MSBarriers[i])),
                painter.Fill(MSColours[i].WithAlpha(Colour.Alpha)));
        var step = size.X / _samples.Length;
        for (var i = 0; i < _samples.Length; i++)
            painter.Canvas.DrawRect(
                SKRect.Create(i * step, size.Y - HeightOf(_samples[(_writeIndex + i) % _samples.Length]), step, size.Y),
                painter.Fill(Palette.Chalk.WithAlpha(Colour.Alpha)));
    }
}

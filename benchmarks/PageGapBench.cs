using Fieldmark.Client.Core;
using Fieldmark.Client.Kit;
using Fieldmark.Engine;
using SkiaSharp;
using MatchType = Fieldmark.Client.Core.MatchType;

namespace Fieldmark.Bench;

/// <summary>Whether the player ever looks at an empty screen on a round through all full pages.</summary>
static class PageGapBench
{
    const float Scale = 0.25f;

    static readonly string[] Dialogs =
        ["/frontend/season-pass", "/frontend/challenges", "/frontend/customisation", "/frontend/news", "/frontend/order-history"];

    /// <summary>The longest game time in which nothing but the ground of a page was to be seen.</summary>
    [Benchmark("page-gap")]
    static void Run()
    {
        var (frames, longest, least) = (0, 0, 1f);
        using var window = new BenchWindow((int)(Stage.Width * Scale), (int)(Stage.Height * Scale))
        {
            Watcher = picture =>
            {
                var seen = Seen(picture);
                least = Math.Min(least, seen);
                // A ball that rolls or a single line of text is more than nothing.
                frames = seen < 0.002f ? frames + 1 : 0;
                longest = Math.Max(longest, frames);
            },
        };
        using var game = new PlayedGame(seed: 1) { Window = window };
        game.Runtime.Stage.Resize((int)(Stage.Width * Scale), (int)(Stage.Height * Scale));
        foreach (var tab in Enum.GetValues<FrontendTab>())
            game.Visit("/frontend", new() { { "FrontendTab", tab } });
        foreach (var dialog in Dialogs)
        {
            game.Visit(dialog, new() { { "Dialog", true } });
            game.Visit("/frontend");
        }
        game.Visit("/frontend/deck-selection", new() { { "MatchType", MatchType.Friendly } });
        game.PlayMatch(() =>
        {
            game.Runtime.Step(PlayedGame.Frame);
            if (game.Runtime.Time.Frame % 4 == 0)
                window.Frame(game.Runtime.Draw);
        });
        game.Visit("/frontend");
        Console.Error.WriteLine($"The emptiest frame had something to see on {least:P1} of its area.");
        Measure.Report("page-gap", longest * PlayedGame.Frame * 1000, "ms");
    }

    /// <summary>The part of the picture that isn't ground.</summary>
    static float Seen(SKImage picture)
    {
        using var pixels = picture.PeekPixels();
        var others = 0;
        foreach (var pixel in pixels.GetPixelSpan<int>())
            others += IsGround(new SKColor((byte)pixel, (byte)(pixel >> 8), (byte)(pixel >> 16))) ? 0 : 1;
        return (float)others / (picture.Width * picture.Height);
    }

    static bool IsGround(SKColor colour) =>
        Lies(colour.Red, Palette.Ground.Red, Palette.GroundRing.Red)
        && Lies(colour.Green, Palette.Ground.Green, Palette.GroundRing.Green)
        && Lies(colour.Blue, Palette.Ground.Blue, Palette.GroundRing.Blue);

    static bool Lies(byte value, byte low, byte high) => value >= low - 3 && value <= high + 3;
}

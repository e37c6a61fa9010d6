/*
 * Times the layout of texts in a fresh FontLibrary: first a single heading, with the making of the
 * library included, then numbers, a sentence and mixed scripts over many calls.
 */
using System.Diagnostics;
using Fieldmark.Engine;
using Fieldmark.Engine.Text;

namespace Fieldmark.Bench;

/// <summary>What texts cost that were never laid out before: all others are only looked up.</summary>
static class TextBench
{
    [Benchmark("text-first", "text-number", "text-sentence", "text-scripts")]
    static void Run()
    {
        var start = Stopwatch.GetTimestamp();
        using var fonts = new FontLibrary(new ConsoleLogger());
        var label = new TextStyle { Size = 40 };
        fonts.Layout("Settings", new TextStyle { Family = FontFamily.Dela, Size = 64 });
        Measure.Report("text-first", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");

        var room = new TextFit(900, 400);
        // Goes up with each call and is shared by all three reports, so no text comes twice and
        // none is merely looked up.
        var next = 0;
        Report("text-number", () => fonts.Layout($"{next++}", label, room));
        Report("text-sentence", () => fonts.Layout($"<b>Turn {next++}</b>: draw two cards, then give your midfielder two energy until the end of the phase.", label, room));
        Report("text-scripts", () => fonts.Layout($"{next++} Müller, Шевченко, 中村選手がゴールを決めた。 손흥민 선수가 득점했습니다! قال محمد صلاح (رقم 11)", label, room));
    }

    static void Report(string name, Action layout)
    {
        // The time comes in milliseconds, so 0.05 is reported as 50 µs.
        var (milliseconds, bytes) = Measure.Frames(layout, 2000, 2000);
        Measure.Report(name, milliseconds * 1000, "µs");
        Console.Error.WriteLine($"{name}: {bytes:0} bytes each");
    }
}

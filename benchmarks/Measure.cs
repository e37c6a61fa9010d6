using System.Diagnostics;
using System.Globalization;
using Fieldmark.Engine.Platform;

namespace Fieldmark.Bench;

/// <summary>Takes figures and reports them.</summary>
static class Measure
{
    /// <summary>Prints one figure the way every tool expects it: "NAME: VALUE UNIT".</summary>
    public static void Report(string name, double value, string unit) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name}: {value:0.###} {unit}"));

    public static double Median(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        return sorted.Length == 0 ? double.NaN : (sorted[(sorted.Length - 1) / 2] + sorted[sorted.Length / 2]) / 2;
    }

    /// <summary>Median milliseconds and median bytes allocated of one call, after it has warmed up.</summary>
    public static (double Milliseconds, double Bytes) Frames(Action frame, int count = 120, int warmUp = 60)
    {
        for (var i = 0; i < warmUp; i++)
            frame();
        // Compiling better versions of what has just warmed up goes on in the background for a moment.
        Thread.Sleep(300);
        var times = new double[count];
        var bytes = new double[count];
        for (var i = 0; i < count; i++)
        {
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - allocated;
        }
        return (Median(times), Median(bytes));
    }

    /// <summary>
    /// Medians of two ways to do the same, taken in turns, so that a machine that slows down slows both.
    /// </summary>
    public static (double First, double Second) Compare(Action first, Action second, int rounds = 8, int framesEach = 15)
    {
        List<double> firsts = [], seconds = [];
        Frames(first, 1);
        Frames(second, 1);
        for (var round = 0; round < rounds; round++)
        {
            Take(first, firsts);
            Take(second, seconds);
        }
        return (Median(firsts), Median(seconds));

        void Take(Action frame, List<double> into)
        {
            // The first frame after a change of subject pays for the change.
            frame();
            for (var i = 0; i < framesEach; i++)
            {
                var start = Stopwatch.GetTimestamp();
                frame();
                into.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        }
    }

    /// <summary>Median milliseconds from the start of the game's own program to this line in its log.</summary>
    public static double Start(string line, string[] arguments, int runs = 11) =>
        Median(Enumerable.Range(0, runs).Select(_ => Log(line, arguments)[^1].Milliseconds).ToArray());

    /// <summary>Starts the game's own program; its log can be read from the standard error output.</summary>
    public static Process Launch(string[] arguments)
    {
        var program = Path.Combine(Folders.Default.Content, "../artifacts/game/Fieldmark" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        return Process.Start(new ProcessStartInfo(program, [.. arguments, "--log"]) { RedirectStandardError = true })!;
    }

    /// <summary>Starts the game's own program and answers what it logs, and when, up to this line. The program is ended then.</summary>
    public static List<(double Milliseconds, string Text)> Log(string last, string[] arguments)
    {
        var log = new List<(double, string)>();
        var start = Stopwatch.GetTimestamp();
        using var process = Launch(arguments);
        while (process.StandardError.ReadLine() is { } line)
        {
            log.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, line));
            if (!line.Contains(last, StringComparison.Ordinal))
                continue;
            process.Kill();
            process.WaitForExit();
            return log;
        }
        throw new InvalidOperationException($"The game ended without saying \"{last}\".");
    }
}

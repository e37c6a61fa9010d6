using System.Diagnostics;

namespace Fieldmark.Bench;

/// <summary>What the game's own program costs while its player does nothing.</summary>
static class IdleBench
{
    static readonly TimeSpan Watched = TimeSpan.FromSeconds(20);

    [Benchmark("idle-cpu")]
    public static void AtHome() => Measure.Report("idle-cpu", Cost("/frontend"), "%");

    /// <summary>In hundredths of one processor.</summary>
    static double Cost(string route)
    {
        using var game = Measure.Launch(["--player", "rich", "--route", route]);
        try
        {
            while (game.StandardError.ReadLine() is { } line && !line.Contains("The home screen is there.", StringComparison.Ordinal)) { }
            // The first pictures are drawn by the backend, and what was hot at the start is compiled anew.
            Thread.Sleep(TimeSpan.FromSeconds(10));
            var (before, start) = (game.TotalProcessorTime, Stopwatch.GetTimestamp());
            Thread.Sleep(Watched);
            game.Refresh();
            return 100 * (game.TotalProcessorTime - before) / Stopwatch.GetElapsedTime(start);
        }
        finally
        {
            game.Kill();
        }
    }
}

using System.Diagnostics;

namespace Fieldmark.Bench;

/// <summary>What the game's own program costs while its player does nothing.</summary>
static class IdleBench
{
    static readonly TimeSpan Watched = TimeSpan.FromSeconds(20);

    [Benchmark("idle-cpu")]
    public static void AtHome() => Measure.Report("idle-cpu", Cost("/frontend", TimeSpan.FromSeconds(10)), "%");

    /// <summary>After half a minute the computer has had its turn, and the player's minute is running.</summary>
    [Benchmark("idle-match-cpu")]
    public static void InAMatch() =>
        Measure.Report("idle-match-cpu", Cost("/matchmaking/Training?seasonId=season-1&DeckId=deck-0", TimeSpan.FromSeconds(30)), "%");

    /// <summary>In hundredths of one processor.</summary>
    static double Cost(string route, TimeSpan settling)
    {
        using var game = Measure.Launch(["--player", "rich", "--route", route]);
        try
        {
            while (game.StandardError.ReadLine() is { } line && !line.Contains("The home screen is there.", StringComparison.Ordinal)) { }
            // The first pictures are drawn by the backend, and what was hot at the start is compiled anew.
            Thread.Sleep(settling);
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

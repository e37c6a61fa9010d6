/*
 * Starts the program eleven times as a new player and splits the time up to the home screen into
 * shares, read from the lines of its log. Shares handles one start, and Run reports the median of
 * each share by itself, so the reported shares need not add up to the reported whole.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Fieldmark.Bench;

/// <summary>
/// How long a new player needs from the start of the program to the home screen, the splash's own time left out, and where it goes.
/// </summary>
static class StartBench
{
    /// <summary>
    /// These texts are searched for in the log and, with hyphens for spaces, also end the reported
    /// names.
    /// </summary>
    static readonly string[] Steps = ["saved data", "live files", "account", "player"];

    [Benchmark(
        "start", "start-window", "start-backend", "start-saved-data", "start-live-files", "start-account", "start-player", "start-home")]
    public static void Run()
    {
        var runs = Enumerable.Range(0, 11).Select(_ => Shares()).ToList();
        foreach (var name in runs[0].Keys)
            Measure.Report(name, Measure.Median(runs.Select(run => run[name])), "ms");
    }

    static Dictionary<string, double> Shares()
    {
        var log = Measure.Log("The home screen is there.", ["--player", "new", "--route", "/frontend"]);
        var window = log.Find(line => line.Text.Contains("The window is open.", StringComparison.Ordinal)).Milliseconds;
        var (inGame, steps) = log.Find(line => line.Text.Contains("The player is in the game", StringComparison.Ordinal));
        var times = Steps.Select(step =>
            double.Parse(Regex.Match(steps, $@"{step} (\d+) ms").Groups[1].Value, CultureInfo.InvariantCulture)).ToArray();
        // The backend gets what no step accounts for: with the window at 400, the player in the
        // game at 2000 and steps of 900 together, 700 remain.
        var shares = new Dictionary<string, double>
        {
            ["start"] = log[^1].Milliseconds, ["start-window"] = window, ["start-backend"] = inGame - window - times.Sum(),
        };
        foreach (var (step, time) in Steps.Zip(times))
            shares["start-" + step.Replace(' ', '-')] = time;
        shares["start-home"] = log[^1].Milliseconds - inGame;
        return shares;
    }
}

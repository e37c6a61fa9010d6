namespace Fieldmark.Bench;

/// <summary>How long somebody waits for a friendly who is alone on his backend.</summary>
static class FindMatchBench
{
    [Benchmark("find-match")]
    static void Run()
    {
        using var window = new BenchWindow();
        using var game = new PlayedGame(seed: 1, TimeProvider.System) { Window = window };
        Measure.Report("find-match", Measure.Median(Enumerable.Range(0, 5).Select(_ => game.FindMatch().TotalMilliseconds)), "ms");
    }
}

namespace Fieldmark.Bench;

/// <summary>How long a player looks at nothing after starting the game.</summary>
static class SplashBench
{
    [Benchmark("splash")]
    public static void Run() => Measure.Report("splash", Measure.Start("The window is open.", []), "ms");
}

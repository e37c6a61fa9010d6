using System.Diagnostics;
using Fieldmark.Backend;

namespace Fieldmark.Bench;

/// <summary>How long the game waits for its local backend when it is started for the very first time.</summary>
static class BackendStartBench
{
    [Benchmark(
        "backend-start", "backend-start-host", "backend-start-database", "backend-start-world", "backend-start-routes",
        "backend-start-listening")]
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("fieldmark-bench-").FullName;
        var start = Stopwatch.GetTimestamp();
        var backend = LocalBackend.Start(new() { Folder = folder, DrawAhead = false }).Result;
        Measure.Report("backend-start", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        foreach (var (step, took) in backend.StartUp)
            Measure.Report("backend-start-" + step, took.TotalMilliseconds, "ms");
        backend.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
    }
}

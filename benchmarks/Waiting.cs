using System.Diagnostics;
using Fieldmark.Engine;

namespace Fieldmark.Bench;

/// <summary>Brings a game to where a measure begins.</summary>
static class Waiting
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>Runs frames, and leaves the other threads a moment between them.</summary>
    public static void StepUntil(this Runtime runtime, Func<bool> condition, string what)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); Thread.Sleep(1))
        {
            if (Stopwatch.GetElapsedTime(start) > Patience)
                throw new TimeoutException($"{what} did not come.");
            runtime.Step(1 / 60.0);
        }
    }
}

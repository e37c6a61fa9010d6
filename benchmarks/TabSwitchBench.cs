using System.Diagnostics;
using Fieldmark.Client.Core;
using Fieldmark.Game.Frontend;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>Whether the strip of pages stutters for a rich player, who has never opened any of them.</summary>
static class TabSwitchBench
{
    /// <summary>The slide, and what the page does on arrival.</summary>
    const int FramesOfASlide = 30, FramesAtRest = 90;

    static readonly FrontendTab[] Round = [FrontendTab.Cards, FrontendTab.Store, FrontendTab.Trading, FrontendTab.Home];

    /// <summary>The longest step of the game's own thread. Frames are drawn, since that asks for pictures, but not counted.</summary>
    [Benchmark("tab-switch", "tab-switch-again")]
    static void Run()
    {
        using var window = new BenchWindow();
        using var game = new PlayedGame(seed: 1, isRich: true);
        var runtime = game.Runtime;
        Play(2 * FramesAtRest);
        var first = Round.Max(SlideTo);
        var again = Round.Max(SlideTo);
        Measure.Report("tab-switch", Math.Max(first, again), "ms");
        Measure.Report("tab-switch-again", again, "ms");

        double SlideTo(FrontendTab tab)
        {
            var button = runtime.Scenes.FindAll<FrontendTabViewModel>().Single(view => view.Model?.Type == tab).Object;
            SKPoint place = runtime.Stage.ToWindow(button.StageMiddle);
            runtime.Input.Press(0, place);
            runtime.Input.Release(0, place);
            var steps = Play(FramesOfASlide);
            if (runtime.Scenes.FindAll<FrontendScreenViewModel>().Single().Model?.FocusScreen != tab)
                throw new InvalidOperationException($"The page {tab} has not come.");
            Console.Error.WriteLine($"{tab}: {string.Join(' ', steps.Select(step => $"{step:0}"))}");
            Play(FramesAtRest);
            return steps.Max();
        }

        double[] Play(int frames) => [.. Enumerable.Range(0, frames).Select(_ => Step())];

        // At the pace of a screen, so that other threads get as far as they would.
        double Step()
        {
            var start = Stopwatch.GetTimestamp();
            runtime.Step(PlayedGame.Frame);
            var step = Stopwatch.GetElapsedTime(start);
            window.Frame(runtime.Draw);
            var rest = TimeSpan.FromSeconds(PlayedGame.Frame) - Stopwatch.GetElapsedTime(start);
            Thread.Sleep(rest > TimeSpan.Zero ? rest : TimeSpan.Zero);
            return step.TotalMilliseconds;
        }
    }
}

using Fieldmark.Client.Kit;
using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>What popups leave behind on the graphics side.</summary>
static class PopupBench
{
    const int Openings = 24, FramesOpen = 30, FramesClosed = 5;

    [Benchmark("popup-memory")]
    public static void Run()
    {
        using var window = new BenchWindow();
        using var runtime = new Runtime();
        var popup = new Popup(Controls.Plain("Settings"), 1400);
        runtime.Scenes.Load("popup", popup);
        // In frames of equal length the panel would grow through the same few sizes every time.
        var uneven = new Random(1);
        long used = 0;
        Open();
        var before = used;
        for (var opening = 0; opening < Openings; opening++)
            Open();
        Measure.Report("popup-memory", (used - before) / 1e6, "MB");

        void Open()
        {
            popup.Object.Active = true;
            Run(FramesOpen);
            popup.Object.Active = false;
            Run(FramesClosed);
        }

        void Run(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                runtime.Step(0.008 + 0.016 * uneven.NextDouble());
                window.Frame(Draw);
            }
        }

        void Draw(SKCanvas canvas)
        {
            runtime.Draw(canvas);
            ((GRContext)canvas.Context!).GetResourceCacheUsage(out _, out used);
        }
    }
}

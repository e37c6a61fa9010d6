using Fieldmark.Client.Kit;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>What popups and hints leave behind on the graphics side.</summary>
static class PopupBench
{
    const int Openings = 24, FramesOpen = 30, FramesClosed = 20;

    [Benchmark("popup-memory")]
    public static void Run()
    {
        using var window = new BenchWindow();
        using var runtime = new Runtime();
        var texts = runtime.Texts.Initialise();
        while (!texts.IsCompleted)
            runtime.Step(0);
        var popup = new Popup(Controls.Plain("Settings"), 1400);
        var hint = new TooltipViewModel();
        runtime.Scenes.Load("popup", popup);
        runtime.Scenes.Load("hint", hint);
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
            // Of one line, so that it is lower than its shadow is wide.
            hint.Model = new TooltipModel { Text = "academy.attackWeakness" };
            Run(FramesOpen);
            hint.Model = null;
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

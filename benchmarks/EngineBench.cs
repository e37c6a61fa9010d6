/*
 * Compares the engine with bare drawing calls in three ways: frame by frame, from process start to
 * first frame, and for a long list against a short one. Draw and DrawFirst both use MatchPicture,
 * once inside a MatchScene and once directly on the canvas, so the difference is what the engine
 * adds. Start runs this same program again as a child process and learns from its output when the
 * frame is there.
 */
using System.Diagnostics;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Engine;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>What the engine costs on top of the drawing itself.</summary>
static class EngineBench
{
    /// <summary>
    /// The environment variable by which Start tells its child process which way to draw; without
    /// it, Start acts as the parent.
    /// </summary>
    const string FirstFrame = "FIELDMARK_FIRST_FRAME";

    /// <summary>The same picture through the engine and through bare calls, at rest and in motion.</summary>
    [Benchmark("engine-ratio", "engine", "bare", "engine-difference", "idle-bytes", "moving-bytes")]
    public static void Draw()
    {
        using var window = new BenchWindow();
        using var runtime = new Runtime();
        using var picture = new MatchPicture(new FontLibrary(runtime.Log));
        var scene = new MatchScene(runtime, picture);
        var frame = 0;

        // Both sides advance the same frame counter, so both are in motion and neither can reuse a
        // picture that stood still.
        var (engine, bare) = Measure.Compare(
            () =>
            {
                Advance();
                scene.Move(Scroll(), Lift());
                window.Frame(scene.Frame);
            },
            () =>
            {
                Advance();
                window.Frame(canvas => picture.Draw(canvas, Scroll(), Lift()));
            });
        Measure.Report("engine", engine, "ms");
        Measure.Report("bare", bare, "ms");
        Measure.Report("engine-ratio", engine / bare, "x");

        // Neither side calls Advance here. Scroll and Lift therefore give both the same values,
        // without which the two pictures would differ by their position alone.
        Measure.Report("engine-difference", Compare(canvas =>
        {
            scene.Move(Scroll(), Lift());
            scene.Frame(canvas);
        }, canvas => picture.Draw(canvas, Scroll(), Lift())), "%");

        // The window's own calls are measured too, so what they allocate is taken off.
        Action<SKCanvas> nothing = static _ => { }, whole = scene.Frame;
        // The delegates are created once, outside the measured calls, because turning scene.Frame
        // into a delegate on each frame would itself allocate.
        var window0 = Measure.Frames(() => window.Frame(nothing)).Bytes;
        // The scene is not moved between these frames, so this is the cost of drawing an unchanged
        // scene again.
        Measure.Report("idle-bytes", Measure.Frames(() => window.Frame(whole)).Bytes - window0, "B");
        Measure.Report("moving-bytes", Measure.Frames(() =>
        {
            Advance();
            scene.Move(Scroll(), Lift());
            window.Frame(whole);
        }).Bytes - window0, "B");

        void Advance() => frame++;
        // The multiplication comes first: frame 685 gives 4795, and frame 686 starts again at 2.
        float Scroll() => frame * 7 % 4800;
        float Lift() => frame % 40;
    }

    /// <summary>Share of the pixels that clearly differ, so that nobody compares two different pictures.</summary>
    static double Compare(Action<SKCanvas> one, Action<SKCanvas> other)
    {
        var folder = Path.Combine(Content.Folder, "../artifacts/pictures");
        Directory.CreateDirectory(folder);
        SKColor[] first = Draw(one, "bench-engine"), second = Draw(other, "bench-bare");
        // The differences of red, green and blue are added up, and alpha is left out. A pixel that
        // is off by 20 in each channel makes 60 and does not count yet; 61 does.
        return 100.0 * first.Zip(second)
            .Count(p =>
                Math.Abs(p.First.Red - p.Second.Red) + Math.Abs(p.First.Green - p.Second.Green)
                    + Math.Abs(p.First.Blue - p.Second.Blue) > 60) / first.Length;

        // Draws into a bitmap of the stage's size, so that Zip pairs pixels of the same place. The
        // picture is also written as a PNG, to look at when the share is high.
        SKColor[] Draw(Action<SKCanvas> draw, string name)
        {
            using var pixels = new SKBitmap((int)Stage.Width, (int)Stage.Height);
            using (var canvas = new SKCanvas(pixels))
                draw(canvas);
            using var file = File.Create(Path.Combine(folder, $"{name}.png"));
            pixels.Encode(file, SKEncodedImageFormat.Png, 100);
            return pixels.Pixels;
        }
    }

    /// <summary>From the start of a process to the end of its first frame, with the engine and without.</summary>
    [Benchmark("first-frame-ratio", "first-frame", "first-bare-frame")]
    public static void Start()
    {
        // The child process lands here too. It must draw and return before the measuring below, or
        // it would start children of its own.
        if (Environment.GetEnvironmentVariable(FirstFrame) is { } way)
        {
            DrawFirst(way == "engine");
            return;
        }
        List<double> engine = [], bare = [];
        // The two ways alternate, so that a machine growing slower or faster affects both alike.
        for (var run = 0; run < 9; run++)
        {
            engine.Add(Time("engine"));
            bare.Add(Time("bare"));
        }
        Measure.Report("first-frame", Measure.Median(engine), "ms");
        Measure.Report("first-bare-frame", Measure.Median(bare), "ms");
        Measure.Report("first-frame-ratio", Measure.Median(engine) / Measure.Median(bare), "x");

        static double Time(string way)
        {
            var start = Stopwatch.GetTimestamp();
            using var process = System.Diagnostics.Process.Start(new ProcessStartInfo(
                Environment.ProcessPath!, ["--only", "first-frame-ratio"])
            {
                Environment = { [FirstFrame] = way }, RedirectStandardError = true, RedirectStandardOutput = true,
            })!;
            // Waits for the line that DrawFirst prints, or for the end of the output.
            while (process.StandardOutput.ReadLine() is { } line && line != "drawn")
            {
            }
            // Taken before WaitForExit, so that the end of the process is not counted.
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            process.WaitForExit();
            return time;
        }
    }

    /// <summary>Scrolling through very many entries against a hundred.</summary>
    [Benchmark("list-ratio")]
    public static void Scroll()
    {
        using var window = new BenchWindow();
        var (few, many) = (new List(100), new List(10_000));
        var (short1, long1) = Measure.Compare(() => few.Frame(window), () => many.Frame(window));
        Measure.Report("list-ratio", long1 / short1, "x");
    }

    /// <summary>
    /// Runs in the child process. The bare way makes no Runtime and no scene, only the fonts and
    /// the picture, drawn at scroll 0 and lift 0.
    /// </summary>
    static void DrawFirst(bool withEngine)
    {
        using var window = new BenchWindow();
        if (withEngine)
        {
            using var runtime = new Runtime();
            using var picture = new MatchPicture(new FontLibrary(runtime.Log));
            var scene = new MatchScene(runtime, picture);
            window.Frame(scene.Frame);
        }
        else
        {
            using var picture = new MatchPicture(new FontLibrary(new EngineLogger()));
            window.Frame(canvas => picture.Draw(canvas, 0, 0));
        }
        Console.WriteLine("drawn");
    }

    sealed class Entry : Component, IViewModel<string?>
    {
        readonly Label _label = Controls.Plain().Fill(new Insets(28, 0));

        public Entry() => this.And(Controls.Panel(24)).Children(_label);

        public string? Model
        {
            set => _label.Text = value ?? "";
        }
    }

    sealed class Entries : BaseLargeCapacityContainerModel<string>;

    sealed class EntryList : BaseLargeCapacityContainerViewModel<Entry, Entries, string>;

    /// <summary>A game that shows one list and scrolls it to and fro.</summary>
    sealed class List
    {
        readonly Runtime _runtime = new();
        readonly EntryList _list = new() { Template = static () => new Entry(), PrefabSize = 112, Spacing = 12 };
        float _way;

        public List(int count)
        {
            _runtime.Scenes.Load("list", _list);
            _list.Model = new Entries { Models = [.. Enumerable.Range(0, count).Select(i => $"Entry {i}")] };
        }

        public void Frame(BenchWindow window)
        {
            // Both turn round at the same places, so that both bring in equally many entries.
            _way += 40;
            // Swings 2000 to either side of the middle: _way 4000 gives -2000, and 8000 gives 2000
            // again. At 40 a frame, one full swing takes 200 frames.
            _list.ScrollTo(Axis.Vertical, _list.EndOf(Axis.Vertical) / 2 + Math.Abs(_way % 8000 - 4000) - 2000);
            _runtime.Step(1 / 60.0);
            window.Frame(_runtime.Draw);
        }
    }
}

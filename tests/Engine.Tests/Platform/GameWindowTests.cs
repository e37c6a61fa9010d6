/*
 * Runs real windows without a screen and checks pausing, scaling, drawing, threads and input. Send
 * pushes an SDL event to the windows of a given title, and the next RunFrame or Run takes it in
 * and moves the runtime on. Titles therefore have to differ between tests, which may run at the
 * same time. What was drawn is judged by FramesDrawn, by counters in the drawing callbacks or by
 * pixels read back through Picture.
 */
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Platform;
using Fieldmark.Engine.Widgets;
using SDL;
using SkiaSharp;
using Xunit;
using static SDL.SDL3;

namespace Fieldmark.Engine.Tests.Platform;

public class GameWindowTests
{
    /// <summary>
    /// xUnit calls this before each test, so the choice is made before the test opens its first
    /// window.
    /// </summary>
    public GameWindowTests() => GameWindow.UseNoScreen();

    [Fact]
    public void Closing_pauses_the_game_and_waits_for_what_the_pause_saves()
    {
        var steps = new List<string>();
        using var window = new GameWindow("closing", new SKSizeI(270, 480));
        using var runtime = new Runtime(log: new EngineLogger(TextWriter.Null));
        // Added first on purpose: its exception must not keep the second handler from running.
        runtime.Paused += () => throw new InvalidOperationException("One that fails must not cost the others their saves.");
        runtime.Paused += () =>
        {
            steps.Add("paused");
            // The save is already under way when it is added; the window has to wait for the task
            // before Run may return.
            runtime.Saves.Add(Save());
        };
        // The request is queued before Run begins. Without it nothing here would end the loop.
        Send("closing", SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED);
        window.Run(runtime);
        Assert.Equal(["paused", "saved"], steps);

        // A real save goes through the disk and comes back to the game's thread, which must still be running for it.
        async Task Save()
        {
            // The sleep happens on a thread of its own, so the game's thread stays free to go on
            // with frames.
            await Task.Factory.StartNew(static () => Thread.Sleep(50), TaskCreationOptions.LongRunning);
            // This goes on in a further frame, so it hangs if the window stops making frames once
            // closing was asked for.
            await runtime.Frames.Next();
            steps.Add("saved");
        }
    }

    [Fact]
    public void Minimising_pauses_and_losing_the_focus_does_not()
    {
        using var window = new GameWindow("minimising", new SKSizeI(270, 480));
        using var runtime = new Runtime();
        Send("minimising", SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
        window.RunFrame(runtime);
        Assert.False(runtime.IsPaused);
        Send("minimising", SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
        window.RunFrame(runtime);
        Assert.True(runtime.IsPaused);
        // Time must stand still while paused, so the frame between the two readings may not move
        // it.
        var stood = runtime.Time.Now;
        window.RunFrame(runtime);
        Assert.Equal(stood, runtime.Time.Now);
        Send("minimising", SDL_EventType.SDL_EVENT_WINDOW_RESTORED);
        window.RunFrame(runtime);
        Assert.False(runtime.IsPaused);
    }

    [Fact]
    public void The_stage_stays_whole_and_centred_in_a_window_of_any_shape()
    {
        using var window = new GameWindow("test", new SKSizeI(1600, 960));
        using var runtime = new Runtime();
        window.RunFrame(runtime);
        // The stage measures 1080 by 1920. The height is the tighter side: 960 / 1920 = 0.5, which
        // makes the stage 540 wide and leaves (1600 - 540) / 2 = 530 on the left. The middle of
        // the window, (800, 480), becomes ((800 - 530) / 0.5, 480 / 0.5) = (540, 960), the middle
        // of the stage.
        Assert.Equal(0.5f, runtime.Stage.Scale);
        Assert.Equal(new SKPoint(530, 0), runtime.Stage.Offset);
        Assert.Equal(new SKPoint(540, 960), runtime.Stage.FromWindow(new SKPoint(800, 480)));
    }

    [Fact]
    public void A_frame_at_rest_allocates_nothing()
    {
        using var window = new GameWindow("at rest", new SKSizeI(1600, 900));
        using var runtime = new Runtime();
        var before = 0L;
        for (var frame = 0; frame < 60; frame++)
        {
            // The first 40 frames may allocate while things settle; the last 20 are measured. The
            // counter covers this thread alone, so tests running beside it do not disturb it.
            if (frame == 40)
                before = GC.GetAllocatedBytesForCurrentThread();
            window.RunFrame(runtime);
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void A_frame_is_drawn_only_when_it_differs_or_the_window_has_lost_it()
    {
        using var window = new GameWindow("skipping", new SKSizeI(270, 480));
        using var runtime = new Runtime();
        // Both are captured by the drawing callbacks, so the test can change what they draw
        // without touching a property of the graphics.
        var (radius, ink) = (10f, SKColors.Red);
        var label = new Label { Text = "Ten" };
        var baked = new BakedGraphic((canvas, _) => canvas.Clear(ink));
        var layer = new Layer();
        var ring = new CustomGraphic((painter, _) => painter.Canvas.DrawCircle(50, 50, radius, painter.Fill(SKColors.White)));
        runtime.Scenes.Load("still", new SceneObject("root", baked, ring, layer.Children(label)));
        // Lets the first drawing pass, so that the counts below start from a picture at rest.
        FramesAfter(() => { });

        // Setting the text it already has is no change and must cost no drawing.
        Assert.Equal(0, FramesAfter(() => label.Text = "Ten"));
        Assert.Equal(1, FramesAfter(() => label.Text = "Nine"));
        Assert.Equal(1, FramesAfter(() => layer.Alpha = 0.5f));
        // Nobody is told of this change.
        Assert.Equal(1, FramesAfter(() => radius++));
        Assert.InRange(FramesAfter(baked.Renew), 1, 2);
        // Nothing in the game has changed here, but an exposed window has lost its picture and
        // needs it again.
        Assert.Equal(1, FramesAfter(() => Send("skipping", SDL_EventType.SDL_EVENT_WINDOW_EXPOSED)));

        // Runs three frames after the change and counts those really drawn, so 1 means that the
        // change was shown and the other two frames were skipped.
        long FramesAfter(Action change)
        {
            var before = window.FramesDrawn;
            change();
            for (var i = 0; i < 3; i++)
                window.RunFrame(runtime);
            return window.FramesDrawn - before;
        }
    }

    [Fact]
    public void What_was_prepared_is_drawn_beside_the_game_and_shown_unless_it_was_renewed()
    {
        using var window = new GameWindow("preparing", new SKSizeI(1080, 1920));
        using var runtime = new Runtime();
        // The list records which thread ran each drawing, and so also how many drawings there
        // were.
        var (ink, threads) = (SKColors.Red, new List<int>());
        var baked = new BakedGraphic((canvas, _) =>
        {
            threads.Add(Environment.CurrentManagedThreadId);
            canvas.Clear(ink);
        })
        { IsIntricate = true, Enabled = false };
        runtime.Scenes.Load("baked", new SceneObject("root", baked));
        // The graphic is still disabled, so this must not draw it. Otherwise the single entry
        // checked below would be this thread's.
        Show();

        baked.Prepare();
        // Waits until the callback has been entered on the other thread before the graphic is
        // switched on.
        SpinWait.SpinUntil(() => threads.Count == 1);
        baked.Enabled = true;
        Assert.Equal(SKColors.Red, Show());
        // One drawing in all, and on another thread: the red picture shown is the prepared one and
        // was not drawn again.
        Assert.NotEqual(Environment.CurrentManagedThreadId, Assert.Single(threads));

        ink = SKColors.Blue;
        // The prepared picture is out of date from here, and the very next one must already be
        // blue.
        baked.Renew();
        Assert.Equal(SKColors.Blue, Show());

        // The callback fills the whole area with one colour, so a single pixel well inside tells
        // which drawing is shown.
        SKColor Show()
        {
            using var picture = window.Picture(runtime.Draw);
            using var bitmap = SKBitmap.FromImage(picture);
            return bitmap.GetPixel(500, 900);
        }
    }

    [Fact]
    public unsafe void A_frame_counts_only_once_the_window_has_taken_it_and_one_that_stands_still_is_shown_twice()
    {
        using var window = new GameWindow("losing", new SKSizeI(270, 480));
        using var runtime = new Runtime();
        var drawn = 0;
        // The callback also runs with a Trace set; those runs are left out, so drawn counts real
        // drawing alone.
        runtime.Scenes.Load("still", new SceneObject("root", new CustomGraphic((painter, _) => drawn += painter.Trace == null ? 1 : 0)));

        // Kept as nint because pointers cannot be elements of a tuple; they are cast back when the
        // context is restored.
        var (drawnOn, context) = ((nint)SDL_GL_GetCurrentWindow(), (nint)SDL_GL_GetCurrentContext());
        // Without a current context the window cannot take a frame. Both frames are drawn, but
        // neither counts, so the second one tries again instead of being skipped.
        SDL_GL_MakeCurrent(null, null);
        window.RunFrame(runtime);
        window.RunFrame(runtime);
        Assert.Equal((2, 0), (drawn, window.FramesDrawn));

        SDL_GL_MakeCurrent((SDL_Window*)drawnOn, (SDL_GLContextState*)context);
        drawn = 0;
        // Three seconds of game time hold far more than two frames, so the numbers below show that
        // drawing really stops.
        for (var until = runtime.Time.Now + 3; runtime.Time.Now < until;)
            window.RunFrame(runtime);
        // The still picture is drawn twice but adds one to FramesDrawn: the repeat is not counted
        // as a new frame.
        Assert.Equal((2, 1), (drawn, window.FramesDrawn));
    }

    [Fact]
    public async Task Games_on_several_threads_open_draw_and_close_side_by_side()
    {
        // LongRunning gives each game its own thread, on which its windows are opened, drawn and
        // closed. Width and colour depend on game and round, so a picture mixed up between threads
        // would show.
        var games = Enumerable.Range(0, 6).Select(game => Task.Factory.StartNew(() =>
        {
            for (var round = 0; round < 3; round++)
            {
                using var window = new GameWindow($"game {game}", new SKSizeI(300 + game, 500));
                using var runtime = new Runtime();
                window.RunFrame(runtime);
                var colour = new SKColor((byte)(40 * game), 90, (byte)(80 * round));
                using var picture = window.Picture(canvas => canvas.Clear(colour));
                using var pixels = picture.PeekPixels();
                Assert.Equal(300 + game, picture.Width);
                // This is the last pixel of the smallest window, 300 by 500, and so lies inside
                // the wider ones too.
                Assert.Equal(colour, pixels.GetPixelColor(299, 499));
            }
        }, TestContext.Current.CancellationToken, TaskCreationOptions.LongRunning, TaskScheduler.Default));
        await Task.WhenAll(games);
    }

    // Alone: any other window would keep the driver loaded.
    [Fact(DisableParallelization = true)]
    public void Threads_that_have_drawn_may_end_after_the_last_window()
    {
        const int games = 4;
        using Barrier drawn = new(games), closed = new(games);
        var threads = Enumerable.Range(0, games).Select(_ => new Thread(() =>
        {
            using (var window = new GameWindow("ending", new SKSizeI(270, 480)))
            {
                window.DrawAndWait(static canvas => canvas.Clear(SKColors.Red));
                // No window closes before all four have drawn, so they are all open at once.
                drawn.SignalAndWait();
            }
            // Reached after the window is disposed of, so no thread ends until the last window has
            // gone. That is the order under test.
            closed.SignalAndWait();
        })).ToList();
        threads.ForEach(static thread => thread.Start());
        // Without the driver the whole process would end here.
        threads.ForEach(static thread => thread.Join());
    }

    /// <summary>
    /// Web and mail addresses pass; a file address, a script, a bare path and an empty string are
    /// refused.
    /// </summary>
    [Theory]
    [InlineData("https://fieldmark.example/help?q=a%20b", true)]
    [InlineData("mailto:help@fieldmark.example", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("", false)]
    public void Only_pages_and_mails_are_opened_outside_the_game(string url, bool opens)
    {
        var device = new Device();
        Assert.Equal(opens, device.OpenUrl(url));
        // A refused address must not be recorded either, so the return value and OpenedUrl have to
        // agree.
        Assert.Equal(opens, device.OpenedUrl != null);
    }

    // Alone: a window that opens on another thread takes the pointer away from this one.
    [Fact(DisableParallelization = true)]
    public void A_press_that_the_desktop_tells_twice_counts_once()
    {
        using var window = new GameWindow("clicking", new SKSizeI(270, 480));
        using var runtime = new Runtime();
        var button = new Button();
        var clicks = 0;
        button.Clicked += () => clicks++;
        runtime.Scenes.Load("button", new SceneObject("root", button));
        window.RunFrame(runtime);
        // ClickAt returns the running total. The press at 105 comes 5 ms after the one at 100 and
        // the press at 309 comes 9 ms after the one at 300, so both are taken for echoes: 1, 1, 2,
        // 2.
        Assert.Equal([1, 1, 2, 2], ((int[])[100, 105, 300, 309]).Select(ClickAt));

        int ClickAt(int milliseconds)
        {
            foreach (var type in (SDL_EventType[])[SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP])
            {
                SDL_Event e = default;
                // The time is set by hand, in nanoseconds, so the result does not hang on how fast
                // the test runs. Press and release share it but get a frame each.
                e.button = new SDL_MouseButtonEvent
                {
                    type = type, timestamp = (ulong)milliseconds * 1_000_000, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = 100, y = 200,
                };
                Send("clicking", type, e);
                window.RunFrame(runtime);
            }
            return clicks;
        }
    }

    /// <summary>As the desktop would send it to the window of this title.</summary>
    static unsafe void Send(string title, SDL_EventType type, SDL_Event e = default)
    {
        // The lock is held over the whole search, so finding the window, reading its id and
        // pushing the event are one step.
        lock (Sdl.Gate)
        {
            using var windows = SDL_GetWindows()!;
            for (var i = 0; i < windows.Count; i++)
            {
                if (SDL_GetWindowTitle(windows[i]) != title)
                    continue;
                // SDL_Event is a union in which type and window id lie at the same place for
                // window and mouse events, so this addresses a button event as well.
                e.window.type = type;
                e.window.windowID = SDL_GetWindowID(windows[i]);
                SDL_PushEvent(&e);
            }
        }
    }
}

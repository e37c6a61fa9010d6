using System.Collections.Concurrent;
using System.Diagnostics;
using Fieldmark.Engine.Drawing;
using SDL;
using static SDL.SDL3;

namespace Fieldmark.Engine.Platform;

/// <summary>
/// The window of one game and the loop that keeps it going. Make it, run it and dispose of it on the game's own thread.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    /// <summary>A longer frame moves the game by this much only, so that animations go on where they were after a hitch.</summary>
    const double LongestFrame = 0.25;

    /// <summary>Whoever looks at a clock or a condition in every frame still gets a frame this often while nothing moves.</summary>
    const double LongestRest = 0.1;

    /// <summary>The pace of frames that aren't drawn, and so wait for no screen.</summary>
    const double ShortestRest = 1 / 60.0;

    /// <summary>
    /// Seconds after which a picture that still stands is shown once more. The system may have thrown the first away without a word, and
    /// the window would else show an older one until something moves. Whatever counts seconds is never shown twice.
    /// </summary>
    const double SecondShowing = 1.1;

    const double LongestGoodbye = 3;

    /// <summary>Nanoseconds within which a second press is an echo of the first: some desktops tell a very short one twice.</summary>
    const ulong LongestEcho = 10_000_000;

    /// <summary>Both keys with which one enters something are one to the game.</summary>
    static readonly Dictionary<SDL_Keycode, string> KeyNames = new() { [SDL_Keycode.SDLK_KP_ENTER] = "Return" };

    readonly SDL_Window* _window;
    readonly SDL_WindowID _id;
    readonly GraphicsContext _graphics;
    readonly ConcurrentQueue<Sdl.WindowEvent> _events;
    readonly FrameTrace _trace = new();
    SDL_MouseButtonEvent _lastPress;
    bool _isEcho, _closing;

    /// <summary>Game time at which the present picture has to be shown again.</summary>
    double _showAgainAt = double.PositiveInfinity;

    SKRect? _typingAt;
    long _frameStart = Stopwatch.GetTimestamp();

    /// <param name="size">Size in pixels, or none for the largest that fits the screen well.</param>
    public GameWindow(string title, SKSizeI? size = null)
    {
        NativeHeap.Limit();
        lock (Sdl.Gate)
        {
            Sdl.Start();
            try
            {
                var flags =
                    GraphicsContext.Prepare() | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
                var (width, height) = size is { } asked ? (asked.Width, asked.Height) : FitScreen();
                _window = SDL_CreateWindow(title, width, height, flags);
                if (_window == null)
                    throw new NoWindowException($"Fieldmark could not open its window ({SDL_GetError()}).");
                SDL_SetWindowMinimumSize(_window, 270, 480);
                _id = SDL_GetWindowID(_window);
                _graphics = new GraphicsContext(_window);
                _events = Sdl.Listen(_id);
            }
            catch
            {
                if (_window != null)
                    SDL_DestroyWindow(_window);
                throw;
            }
        }
    }

    /// <summary>Windows made from here on are drawn as ever but shown nowhere.</summary>
    public static void UseNoScreen() => SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");

    /// <summary>Size of the picture in pixels, which on a high-density screen is more than the window's size.</summary>
    public SKSizeI Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(_window, &width, &height);
            return new SKSizeI(Math.Max(width, 1), Math.Max(height, 1));
        }
    }

    /// <summary>How many frames have shown something new.</summary>
    public long FramesDrawn { get; private set; }

    public bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set { lock (Sdl.Gate) SDL_SetWindowFullscreen(_window, value); }
    }

    /// <summary>Shows one picture at once, before there is a game.</summary>
    public void Show(Action<SKCanvas, SKSizeI> draw)
    {
        var size = Size;
        var canvas = _graphics.Begin(size);
        canvas.Save();
        draw(canvas, size);
        canvas.RestoreToCount(1);
        _graphics.Present(0);
        _trace.Differs();
    }

    /// <summary>Steps the game, and shows one picture while it can't begin yet. Answers false when it is ended before that.</summary>
    public bool ShowUntil(Task ready, Runtime runtime, Action<SKCanvas, SKSizeI> draw)
    {
        for (var rest = 0.0; !_closing && !runtime.IsQuitting; rest = LongestRest)
        {
            Thread.Sleep(TimeSpan.FromSeconds(rest));
            ReadInput(runtime);
            runtime.Step(rest);
            if (ready.IsCompleted)
                return true;
            Show(draw);
        }
        return false;
    }

    public void SetIcon(SKImage icon)
    {
        using var pixels = icon.PeekPixels();
        lock (Sdl.Gate)
        {
            var surface = SDL_CreateSurfaceFrom(pixels.Width, pixels.Height, SDL_PIXELFORMAT_RGBA32, pixels.GetPixels(), pixels.RowBytes);
            SDL_SetWindowIcon(_window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Runs the game until the player closes the window or the game ends itself, and sees its saves through.</summary>
    public void Run(Runtime runtime)
    {
        _frameStart = Stopwatch.GetTimestamp();
        while (!_closing && !runtime.IsQuitting)
            RunFrame(runtime);
        Close(runtime);
    }

    /// <summary>
    /// One turn of the loop: what the player did, one step, a picture if it differs from the last, and the wait for the next.
    /// </summary>
    public void RunFrame(Runtime runtime)
    {
        ReadInput(runtime);
        if (runtime.IsPaused)
        {
            // A game that nobody sees stands still, but what was asked of it before still has to end.
            runtime.Step(0);
            Thread.Sleep(50);
            _frameStart = Stopwatch.GetTimestamp();
            return;
        }
        Step(runtime);
        var isNew = _trace.HasChanged(runtime);
        var now = runtime.Time.UnscaledNow;
        if (!isNew && now < _showAgainAt)
        {
            Rest(runtime);
            return;
        }
        Draw(runtime);
        if (!_graphics.Present(runtime.FrameRate.VerticalSync))
            _trace.Differs();
        else if (isNew)
            FramesDrawn++;
        _showAgainAt = isNew ? now + SecondShowing : double.PositiveInfinity;
        var left = runtime.FrameRate.ShortestFrame - Stopwatch.GetElapsedTime(_frameStart).TotalSeconds;
        if (left > 0)
            SDL_DelayPrecise((ulong)(left * 1e9));
    }

    /// <summary>Draws without showing it, and comes back only when everything is drawn. For measurements.</summary>
    public void DrawAndWait(Action<SKCanvas> draw)
    {
        draw(_graphics.Begin(Size));
        _graphics.Finish();
    }

    /// <summary>Draws without showing it, and gives the picture.</summary>
    public SKImage Picture(Action<SKCanvas> draw)
    {
        draw(_graphics.Begin(Size));
        return _graphics.Copy();
    }

    /// <summary>
    /// Lets this much game time pass, much faster than it would, then gives the picture of the last frame.
    /// </summary>
    /// <param name="arrived">The time counts from here on. With it, other threads and servers get real time for what they do.</param>
    public SKImage Picture(Runtime runtime, double seconds, Func<bool>? arrived = null)
    {
        const int framesPerSecond = 60;
        const double longestWait = 120;
        var start = Stopwatch.GetTimestamp();
        while (arrived != null && !arrived())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > longestWait)
                throw new TimeoutException($"The screen did not open within {longestWait} seconds.");
            StepOnce();
        }
        for (var left = (int)(seconds * framesPerSecond) + 1; left > 0; left--)
            StepOnce();
        return Picture(runtime.Draw);

        void StepOnce()
        {
            ReadInput(runtime);
            runtime.Step(1.0 / framesPerSecond);
            if (arrived != null)
                Thread.Sleep(1);
        }
    }

    void Step(Runtime runtime)
    {
        var last = _frameStart;
        _frameStart = Stopwatch.GetTimestamp();
        runtime.Step(Math.Min(Stopwatch.GetElapsedTime(last, _frameStart).TotalSeconds, LongestFrame));
    }

    /// <summary>Sleeps until there is input, a call from another thread, or something is due.</summary>
    void Rest(Runtime runtime)
    {
        // The alarm is set before looking at what is due, so that no call can slip in between.
        runtime.MainThread.SetAlarm(Sdl.Wake);
        var seconds = Math.Clamp(runtime.Input.Touches > 0 ? 0 : runtime.SecondsUntilDue, ShortestRest, LongestRest);
        if (_events.IsEmpty)
            Sdl.Wait(seconds);
        runtime.MainThread.SetAlarm(null);
        // The time slept passes before the input arrives, or whatever the input sets moving would begin with a jump.
        Sdl.Pump();
        if (!_events.IsEmpty && Stopwatch.GetElapsedTime(_frameStart).TotalSeconds > 2 * ShortestRest)
            Step(runtime);
    }

    void Draw(Runtime runtime) => runtime.Draw(_graphics.Begin(runtime.Stage.Window));

    void ReadInput(Runtime runtime)
    {
        Sdl.Pump();
        var size = Size;
        if (runtime.Stage.Window != size)
            runtime.Stage.Resize(size.Width, size.Height);
        while (_events.TryDequeue(out var e))
            Handle(runtime, e);
        FollowTyping(runtime);
    }

    /// <summary>Text only arrives while it is wanted; otherwise an input method would swallow the keys of the game.</summary>
    void FollowTyping(Runtime runtime)
    {
        var area = runtime.Input.TextFocus is { } target ? target.CaretOnStage : (SKRect?)null;
        if (area == _typingAt)
            return;
        lock (Sdl.Gate)
        {
            if (area is { } caret)
            {
                var density = SDL_GetWindowPixelDensity(_window);
                var (scale, offset) = (runtime.Stage.Scale / density, runtime.Stage.Offset);
                SDL_Rect place = new()
                {
                    x = (int)(caret.Left * scale + offset.X / density),
                    y = (int)(caret.Top * scale + offset.Y / density),
                    w = (int)(caret.Width * scale) + 1,
                    h = (int)(caret.Height * scale) + 1,
                };
                SDL_SetTextInputArea(_window, &place, 0);
                if (_typingAt == null)
                    SDL_StartTextInput(_window);
            }
            else
                SDL_StopTextInput(_window);
        }
        _typingAt = area;
    }

    void Handle(Runtime runtime, Sdl.WindowEvent window)
    {
        var e = window.Event;
        var input = runtime.Input;
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                _closing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                runtime.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                runtime.SetPaused(false);
                _trace.Differs();
                break;
            // Whatever becomes of the window, the frame that it was given meanwhile may be lost.
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
            case SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
            case SDL_EventType.SDL_EVENT_WINDOW_MOVED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN:
            case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                _trace.Differs();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                input.Leave(0);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.Move(0, Pixels(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                _isEcho = e.button.timestamp - _lastPress.timestamp < LongestEcho
                    && (e.button.x, e.button.y) == (_lastPress.x, _lastPress.y);
                if (_isEcho)
                    break;
                _lastPress = e.button;
                input.Press(0, Pixels(e.button.x, e.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                if (!_isEcho)
                    input.Release(0, Pixels(e.button.x, e.button.y));
                _isEcho = false;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.Scroll(Pixels(e.wheel.mouse_x, e.wheel.mouse_y), e.wheel.x, e.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.key == SDL_Keycode.SDLK_F11:
                if (!e.key.repeat)
                    IsFullScreen = !IsFullScreen;
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.Key(NameOf(e.key.key), e.key.down, e.key.repeat);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.Text(window.Text!);
                break;
        }
    }

    SKPoint Pixels(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(_window);
        return new SKPoint(x * density, y * density);
    }

    static string NameOf(SDL_Keycode key)
    {
        lock (KeyNames)
            return KeyNames.TryGetValue(key, out var name) ? name : KeyNames[key] = SDL_GetKeyName(key) ?? "";
    }

    /// <summary>Tells the game to save, and gives it a little while to do so.</summary>
    void Close(Runtime runtime)
    {
        // A window that no longer answers but stays looks like a crash.
        SDL_HideWindow(_window);
        runtime.SetPaused(true);
        var start = Stopwatch.GetTimestamp();
        // What the pause sets off may only start its saves in the frames that follow.
        for (var frame = 0; (frame < 3 || !runtime.Saves.AreDone) && Stopwatch.GetElapsedTime(start).TotalSeconds < LongestGoodbye; frame++)
        {
            runtime.Step(0);
            Thread.Sleep(5);
        }
        if (!runtime.Saves.AreDone)
            runtime.Log.Error("The game ended before everything was saved.");
    }

    /// <summary>Fits the tall stage to the screen with some room for the desktop around it.</summary>
    static (int Width, int Height) FitScreen()
    {
        SDL_Rect area;
        var height = SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &area) ? area.h * 0.9f : 960;
        return ((int)(height * Stage.Width / Stage.Height), (int)height);
    }

    public void Dispose()
    {
        lock (Sdl.Gate)
        {
            Sdl.Forget(_id);
            _trace.Dispose();
            _graphics.Dispose();
            SDL_DestroyWindow(_window);
        }
    }
}

using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Localisation;
using Fieldmark.Engine.Platform;
using Fieldmark.Engine.Sound;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;

namespace Fieldmark.Engine;

/// <summary>
/// One running game: its clock, its frame loop and its scenes. Everything in it happens on the thread that made it,
/// inside <see cref="Step"/>; several can run in one process, each on its own thread.
/// </summary>
public sealed class Runtime : IDisposable
{
    readonly SynchronizationContext? _previous = SynchronizationContext.Current;
    readonly Painter _painter;
    FontLibrary? _fonts;
    Texts? _texts;
    long? _tidyingFrame;
    GRContext? _graphics;

    public Runtime(TimeProvider? timeProvider = null, IGameLogger? log = null)
    {
        TimeProvider = timeProvider ?? TimeProvider.System;
        Log = log ?? new EngineLogger();
        Time = new GameTime();
        Frames = new FrameLoop(Time);
        MainThread = new MainThread(this);
        Sounds = new SoundPlayer(this);
        Updates = new UpdateList(this);
        Layout = new LayoutPass(this);
        Scenes = new Scenes(this);
        Input = new Input(this);
        _painter = new Painter(this);
        SynchronizationContext.SetSynchronizationContext(MainThread);
    }

    /// <summary>The game whose thread this is.</summary>
    public static Runtime Current =>
        (SynchronizationContext.Current as MainThread)?.Runtime ?? throw new InvalidOperationException("No game runs on this thread.");

    /// <summary>Game time: for animation and whatever waits on the screen.</summary>
    public GameTime Time { get; }

    /// <summary>The clock for whatever waits for somebody else: requests, schedules, tokens.</summary>
    public TimeProvider TimeProvider { get; }

    public FrameLoop Frames { get; }

    public MainThread MainThread { get; }

    public Scenes Scenes { get; }

    public FontLibrary Fonts => _fonts ??= new FontLibrary(Log);

    public Stage Stage { get; } = new();

    public Input Input { get; }

    /// <summary>The machine that this game runs on.</summary>
    public Device Device { get; init; } = new();

    public FrameRate FrameRate { get; } = new();

    public SoundPlayer Sounds { get; }

    /// <summary>What must be saved before the process may end.</summary>
    public PendingSaves Saves { get; } = new();

    /// <summary>What the game says, in the player's language.</summary>
    public Texts Texts
    {
        get
        {
            if (_texts != null)
                return _texts;
            _texts = new Texts(Log, Device.Culture, Path.Combine(Device.Folders.Content, "texts"));
            _texts.OnLocaleChanged.Subscribe(locale =>
            {
                Fonts.Language = locale.Code;
                foreach (var label in Scenes.FindAll<Label>())
                    label.Localise();
            });
            return _texts;
        }
    }

    public IGameLogger Log { get; }

    /// <summary>Raised when the window is minimised or about to close, never when it only loses the focus.</summary>
    public event Action? Paused;

    public event Action? Resumed;

    public bool IsPaused { get; private set; }

    /// <summary>Set once somebody asked the game to end.</summary>
    public bool IsQuitting { get; private set; }

    internal UpdateList Updates { get; }

    internal LayoutPass Layout { get; }

    /// <summary>The live backdrops: one of them can save drawing everything behind it.</summary>
    internal List<IStageCover> Backdrops { get; } = [];

    /// <summary>What colours the room beside the stage, the last one on top.</summary>
    internal List<SideLight> SideLights { get; } = [];

    public void Quit() => IsQuitting = true;

    /// <summary>
    /// Gives back the memory that was kept for drawing what has just ended. One frame takes longer for it:
    /// the one after the next, since pictures outlive their last user by a frame.
    /// </summary>
    public void TidyUp() => _tidyingFrame = Time.Frame + 2;

    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        // Whoever fails must not keep the others from saving.
        foreach (var call in Delegate.EnumerateInvocationList(paused ? Paused : Resumed))
            Guard(call);
    }

    /// <summary>Runs one frame that took this many seconds.</summary>
    public void Step(double seconds)
    {
        var outer = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(MainThread);
        try
        {
            Time.Advance(seconds);
            MainThread.Run();
            Updates.Start();
            Input.Run();
            Updates.Update();
            Frames.RunUpdates();
            // Whatever was made in this frame is ready before it is seen.
            Updates.Start();
            Updates.LateUpdate();
            Updates.Start();
            Layout.Run();
            Sounds.Update();
            Frames.RunEnds();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(outer);
        }
    }

    /// <summary>Draws the present frame into a picture of the window's size. Stepping never needs it.</summary>
    public void Draw(SKCanvas canvas)
    {
        _graphics = canvas.Context as GRContext;
        if (Time.Frame >= _tidyingFrame && _graphics is { } context)
        {
            _tidyingFrame = null;
            context.PurgeResources();
            // What was made of letters and texts is kept apart from that.
            context.PurgeUnlockedResources(scratchResourcesOnly: false);
            SKGraphics.PurgeAllCaches();
            DrawStage(canvas);
            GraphicsContext.RinseDriver(context);
            NativeHeap.Trim();
            return;
        }
        DrawStage(canvas);
    }

    void DrawStage(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Black);
        canvas.Save();
        canvas.Translate(Stage.Offset);
        canvas.Scale(Stage.Scale);
        var showsSurround = Stage.Offset.X >= 1 || Stage.Offset.Y >= 1;
        if (showsSurround)
        {
            Stage.Surround?.Invoke(canvas);
            LightSurround(canvas);
        }
        canvas.ResetMatrix();
        if (showsSurround)
            DimSurround(canvas);
        canvas.ClipRect(Stage.Pixels);
        _painter.Draw(canvas, ToWindow);
        canvas.Restore();
    }

    void LightSurround(SKCanvas canvas)
    {
        if (!SideLights.Exists(static light => light.Shown > 0))
            return;
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Save();
        // Up to the pixels that the stage fills, or a dark line would be left where it ends within one.
        canvas.ResetMatrix();
        canvas.ClipRect(Stage.Pixels, SKClipOperation.Difference);
        canvas.Translate(Stage.Offset);
        canvas.Scale(Stage.Scale);
        foreach (var light in SideLights)
            light.Draw(canvas, paint);
        canvas.Restore();
    }

    /// <summary>A popup darkens the stage; the room beside it would shine all the brighter.</summary>
    void DimSurround(SKCanvas canvas)
    {
        var light = 1f;
        foreach (var cover in Backdrops)
            light = cover.LightBeside(light);
        if (light >= 1)
            return;
        canvas.Save();
        canvas.ClipRect(Stage.Pixels, SKClipOperation.Difference);
        canvas.DrawColor(SKColors.Black.WithAlpha((byte)(255 * (1 - light))), SKBlendMode.SrcOver);
        canvas.Restore();
    }

    /// <summary>
    /// Seconds of real time for which nothing is known to be due: no call, no timer, no wait. Input may come at any time.
    /// </summary>
    internal double SecondsUntilDue => Math.Min(MainThread.NextDue, Frames.NextDue) - Time.Now is > 0 and var left ? left / Time.Scale : 0;

    Matrix4x4 ToWindow =>
        Matrix4x4.CreateScale(Stage.Scale, Stage.Scale, 1) * Matrix4x4.CreateTranslation(Stage.Offset.X, Stage.Offset.Y, 0);

    /// <summary>
    /// Goes through the scenes as <see cref="Draw"/> does. What surrounds the stage follows from the window's size and the lights.
    /// </summary>
    internal void Trace(SKCanvas canvas, FrameTrace trace)
    {
        canvas.ClipRect(Stage.Pixels);
        foreach (var light in SideLights)
            trace.Note((light.Upper, light.Lower, light.Shown));
        _painter.Trace = trace;
        try
        {
            _painter.Draw(canvas, ToWindow);
        }
        finally
        {
            _painter.Trace = null;
        }
    }

    /// <summary>A picture of the stage as it is now, without the window around it. Whoever asks disposes it.</summary>
    public SKImage Capture(float scale = 1, SKCanvas? like = null)
    {
        using var surface = CreateSurface(new SKSizeI((int)(Stage.Width * scale), (int)(Stage.Height * scale)), like);
        surface.Canvas.Clear(SKColors.Black);
        _painter.Draw(surface.Canvas, Matrix4x4.CreateScale(scale, scale, 1));
        return surface.Snapshot();
    }

    /// <summary>Whether a graphics card draws the game.</summary>
    internal bool IsSeen => _graphics != null;

    /// <summary>
    /// What the player sees on the stage, pixel for pixel, up to and without one object. While no graphics card draws the game nobody sees
    /// it, and one dark pixel is enough. Whoever asks disposes it.
    /// </summary>
    public SKImage Screenshot(SceneObject stopAt)
    {
        var place = Stage.Pixels;
        using var surface = CreateSurface(_graphics == null ? default : new SKSizeI((int)place.Width, (int)place.Height), _graphics);
        surface.Canvas.Clear(SKColors.Black);
        if (_graphics != null)
            _painter.Draw(surface.Canvas, ToWindow * Matrix4x4.CreateTranslation(-place.Left, -place.Top, 0), stopAt);
        return surface.Snapshot();
    }

    /// <summary>A picture of one object and what lies below it, as large as it is. Whoever asks disposes it.</summary>
    public SKImage Capture(SceneObject what, float scale = 1, SKCanvas? like = null)
    {
        using var surface = CreateSurface(
            new SKSizeI((int)MathF.Ceiling(what.Width * scale), (int)MathF.Ceiling(what.Height * scale)), like);
        _painter.DrawAlone(what, surface.Canvas, Matrix4x4.CreateScale(scale, scale, 1));
        return surface.Snapshot();
    }

    /// <summary>Somewhere to draw a picture that is needed again: on the graphics card if the canvas it is made for is there.</summary>
    public static SKSurface CreateSurface(SKSizeI size, SKCanvas? like = null) => CreateSurface(size, like?.Context as GRContext);

    static SKSurface CreateSurface(SKSizeI size, GRContext? graphics)
    {
        var info = new SKImageInfo(Math.Max(1, size.Width), Math.Max(1, size.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
        return (graphics == null ? null : SKSurface.Create(graphics, false, info, 0, GRSurfaceOrigin.TopLeft, null, true))
            ?? SKSurface.Create(info);
    }

    /// <summary>Calls into a component; a failure is logged with the component's place and the frame goes on.</summary>
    internal void Guard(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception e)
        {
            Log.Error($"{component.GetType().Name} failed: {e}", component.Object);
        }
    }

    internal void Guard(SceneObject context, Action<SceneObject> call)
    {
        try
        {
            call(context);
        }
        catch (Exception e)
        {
            Log.Error($"{context.Name} failed: {e}", context);
        }
    }

    internal void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    public void Dispose()
    {
        for (var i = Scenes.Count - 1; i >= 0; i--)
            Scenes.Unload(Scenes[i]);
        Sounds.Dispose();
        _painter.Dispose();
        _fonts?.Dispose();
        _texts?.Dispose();
        if (SynchronizationContext.Current == MainThread)
            SynchronizationContext.SetSynchronizationContext(_previous);
    }
}

using Fieldmark.Engine.Platform;
using SkiaSharp;

namespace Fieldmark.Engine;

/// <summary>
/// One running game: its clock, its frame loop and its scenes. Everything in it happens on the thread that made it,
/// inside <see cref="Step"/>; several can run in one process, each on its own thread.
/// </summary>
public sealed class Runtime : IDisposable
{
    readonly SynchronizationContext? _previous = SynchronizationContext.Current;

    public Runtime(TimeProvider? timeProvider = null, IGameLogger? log = null)
    {
        TimeProvider = timeProvider ?? TimeProvider.System;
        Log = log ?? new ConsoleLogger();
        Time = new GameTime();
        Frames = new FrameLoop(Time);
        MainThread = new MainThread(this);
        Updates = new UpdateList(this);
        Scenes = new Scenes(this);
        Input = new Input(Stage);
        SynchronizationContext.SetSynchronizationContext(MainThread);
    }

    /// <summary>Game time: for animation and whatever waits on the screen.</summary>
    public GameTime Time { get; }

    /// <summary>The clock for whatever waits for somebody else: requests, schedules, tokens.</summary>
    public TimeProvider TimeProvider { get; }

    public FrameLoop Frames { get; }

    public MainThread MainThread { get; }

    public Scenes Scenes { get; }

    public Stage Stage { get; } = new();

    public Input Input { get; }

    /// <summary>The machine that this game runs on.</summary>
    public Device Device { get; init; } = new();

    public FrameRate FrameRate { get; } = new();

    /// <summary>What must be saved before the process may end.</summary>
    public PendingSaves Saves { get; } = new();

    public IGameLogger Log { get; }

    /// <summary>Raised when the window is minimised or about to close, never when it only loses the focus.</summary>
    public event Action? Paused;

    public event Action? Resumed;

    public bool IsPaused { get; private set; }

    /// <summary>Set once somebody asked the game to end.</summary>
    public bool IsQuitting { get; private set; }

    internal UpdateList Updates { get; }

    public void Quit() => IsQuitting = true;

    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        (paused ? Paused : Resumed)?.Invoke();
    }

    /// <summary>Runs one frame that took this many seconds.</summary>
    public void Step(double seconds)
    {
        Time.Advance(seconds);
        MainThread.Run();
        Updates.Start();
        Updates.Update();
        Frames.RunUpdates();
        Updates.LateUpdate();
        Frames.RunEnds();
    }

    /// <summary>Draws the present frame into a picture of the window's size. Stepping never needs it.</summary>
    public void Draw(SKCanvas canvas) => canvas.Clear(SKColors.Black);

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
        if (SynchronizationContext.Current == MainThread)
            SynchronizationContext.SetSynchronizationContext(_previous);
    }
}

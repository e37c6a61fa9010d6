using System.Diagnostics;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;
using Newtonsoft.Json;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>
/// The real client without a window, stepped by the test. Game time runs as fast as the test steps; whatever happens on other
/// threads (files, requests) is given real time for it.
/// </summary>
public sealed class TestGame : IDisposable
{
    const double Frame = 1 / 60.0;

    readonly TemporaryFolder? _ownFolder;
    LocalBackend? _backend;

    /// <param name="firstUrl">"/init" to start as players do, with the splash; null leaves the stage empty.</param>
    public TestGame(string? dataFolder = null, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null, string? firstUrl = null, params string[] configuration)
    {
        dataFolder ??= (_ownFolder = new()).Path;
        Runtime = new Runtime(timeProvider, Log);
        Client = new GameClient(Runtime, new GameOptions { DataFolder = dataFolder, FirstUrl = firstUrl, ConfigOverrides = [.. configuration, """{"debug": true}"""] }, services =>
        {
            // Tests leave the keyring of whoever runs them alone.
            services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>();
            replace?.Invoke(services);
        });
    }

    /// <summary>Starts the game as players do, with a backend of its own in the same process. Both keep their files in the folder, if one is given.</summary>
    public static TestGame Play(string? folder = null, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null)
    {
        var own = folder == null ? new TemporaryFolder() : null;
        folder ??= own!.Path;
        var backend = Task.Run(() => LocalBackend.Start(new() { Folder = Path.Join(folder, "backend"), DrawAhead = false, Time = timeProvider ?? TimeProvider.System })).Result;
        var local = new { port = backend.GrpcPort, updatesUrl = $"http://127.0.0.1:{backend.FilePort}/" };
        return new TestGame(Path.Join(folder, "client"), timeProvider, replace, "/init", JsonConvert.SerializeObject(new { clusters = new { local } })) { _backend = backend, OwnFolder = own };
    }

    public Runtime Runtime { get; }

    public GameClient Client { get; }

    public RecordingLogger Log { get; } = new();

    TemporaryFolder? OwnFolder { init => _ownFolder = value; }

    public T Get<T>() where T : notnull => Client.Get<T>();

    /// <summary>Whether the home screen is there and can be used.</summary>
    public bool IsHome
    {
        get
        {
            if (Runtime.Scenes.Active?.Name != "Frontend")
                return false;
            // None while the game begins anew.
            var isBusy = true;
            Runtime.Scenes.FindAll<SceneNavigator>().SingleOrDefault()?.IsBusy.Subscribe(now => isBusy = now).Dispose();
            return !isBusy;
        }
    }

    /// <summary>From the splash to the home screen. Somebody new begins on the way.</summary>
    public void GoHome()
    {
        StepUntil(() => Shows("Kick off") || IsHome, "A way home");
        if (!IsHome)
            Tap("Kick off");
        StepUntil(() => IsHome, "The home screen");
        Step(1);
    }

    /// <summary>Runs frames worth this much game time, at least one.</summary>
    public void Step(double seconds = Frame)
    {
        for (var left = seconds; left > 1e-6; left -= Frame)
            Runtime.Step(Math.Min(left, Frame));
    }

    /// <summary>Steps until the condition holds; fails after this much game time and, on a busy machine, a real minute.</summary>
    public void StepUntil(Func<bool> condition, string? what = null, double limit = 60)
    {
        var end = Runtime.Time.UnscaledNow + limit;
        var started = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Runtime.Time.UnscaledNow > end && Stopwatch.GetElapsedTime(started) > TimeSpan.FromSeconds(60))
                throw new TimeoutException($"{what ?? "It"} did not happen. On the stage: {string.Join(" | ", Texts)}\nLog:\n{string.Join('\n', Log.All)}");
            Runtime.Step(Frame);
            // Past the limit only other threads can still help.
            if (Runtime.Time.UnscaledNow > end)
                Thread.Sleep(1);
        }
    }

    /// <summary>Steps until the stream has yielded, and answers its first value.</summary>
    public T First<T>(IObservable<T> stream)
    {
        var task = Inside(() => System.Reactive.Threading.Tasks.TaskObservableExtensions.ToTask(System.Reactive.Linq.Observable.FirstAsync(stream)));
        StepUntil(() => task.IsCompleted, "The first value");
        return task.GetAwaiter().GetResult();
    }

    /// <summary>Does what the game itself would do on its thread. That matters as soon as a test has two games.</summary>
    public T Inside<T>(Func<T> action)
    {
        var outer = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(Runtime.MainThread);
        try
        {
            return action();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(outer);
        }
    }

    /// <summary>What can be read on the stage, in drawing order.</summary>
    public IEnumerable<string> Texts => Labels.Select(label => label.Text);

    public bool Shows(string text) => Texts.Contains(text);

    /// <summary>Waits until the text stands where the player could press it, and presses it.</summary>
    public void Tap(string text)
    {
        SKPoint middle = default;
        StepUntil(() => Labels.Any(label =>
        {
            var place = label.Object.StageRect;
            middle = new SKPoint(place.MidX, place.MidY);
            return label.Text == text && Runtime.Input.FindAt(new(middle.X, middle.Y)) is { } found && found.Contains(label.Object);
        }), $"A \"{text}\" to press");
        Tap(middle);
    }

    public void Tap(SKPoint place)
    {
        Runtime.Input.Press(0, place);
        Step();
        Runtime.Input.Release(0, place);
        Step();
    }

    /// <summary>Saves what is on the stage to artifacts/pictures, for whoever wants to look.</summary>
    public void SavePicture(string name)
    {
        using var picture = Runtime.Capture();
        Pictures.Save(picture, name);
    }

    public void Dispose()
    {
        Client.Dispose();
        SpinWait.SpinUntil(() => Runtime.Saves.AreDone, TimeSpan.FromSeconds(5));
        Runtime.Dispose();
        if (_backend != null)
            Task.Run(async () => await _backend.DisposeAsync()).Wait();
        _ownFolder?.Dispose();
    }

    IEnumerable<Label> Labels => Runtime.Scenes.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Text.Length > 0);
}

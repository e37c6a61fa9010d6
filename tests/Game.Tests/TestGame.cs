using System.Diagnostics;
using Autofac;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Fieldmark.Game.App.Secrets;

namespace Fieldmark.Game.Tests;

/// <summary>
/// The real client without a window, stepped by the test. Game time runs as fast as the test steps; whatever happens on other
/// threads (files, requests) is given real time for it.
/// </summary>
public sealed class TestGame : IDisposable
{
    const double Frame = 1 / 60.0;

    readonly TemporaryFolder? _ownFolder;

    public TestGame(string? dataFolder = null, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null, params string[] configuration)
    {
        dataFolder ??= (_ownFolder = new()).Path;
        Runtime = new Runtime(timeProvider, Log);
        Client = new GameClient(Runtime, new GameOptions { DataFolder = dataFolder, ConfigOverrides = [.. configuration, """{"debug": true}"""] }, services =>
        {
            // Tests leave the keyring of whoever runs them alone.
            services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>();
            replace?.Invoke(services);
        });
    }

    public Runtime Runtime { get; }

    public GameClient Client { get; }

    public RecordingLogger Log { get; } = new();

    public T Get<T>() where T : notnull => Client.Get<T>();

    /// <summary>Runs frames worth this much game time, at least one.</summary>
    public void Step(double seconds = Frame)
    {
        for (var left = seconds; left > 1e-6; left -= Frame)
            Runtime.Step(Math.Min(left, Frame));
    }

    /// <summary>Steps until the condition holds; fails after this much game time and a few real seconds.</summary>
    public void StepUntil(Func<bool> condition, string? what = null, double limit = 60)
    {
        var end = Runtime.Time.UnscaledNow + limit;
        var started = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Runtime.Time.UnscaledNow > end && Stopwatch.GetElapsedTime(started) > TimeSpan.FromSeconds(5))
                throw new TimeoutException($"{what ?? "It"} did not happen. Log:\n{string.Join('\n', Log.All)}");
            Runtime.Step(Frame);
            // Past the limit only other threads can still help.
            if (Runtime.Time.UnscaledNow > end)
                Thread.Sleep(1);
        }
    }

    /// <summary>Steps until the stream has yielded, and answers its first value.</summary>
    public T First<T>(IObservable<T> stream)
    {
        var task = System.Reactive.Threading.Tasks.TaskObservableExtensions.ToTask(System.Reactive.Linq.Observable.FirstAsync(stream));
        StepUntil(() => task.IsCompleted, "The first value");
        return task.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        Client.Dispose();
        SpinWait.SpinUntil(() => Runtime.Saves.AreDone, TimeSpan.FromSeconds(5));
        Runtime.Dispose();
        _ownFolder?.Dispose();
    }
}

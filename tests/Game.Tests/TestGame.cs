using System.Diagnostics;
using System.Globalization;
using System.Reactive.Linq;
using System.Runtime.ExceptionServices;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Backend.Players;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;
using Fieldmark.Game.Frontend.Manager;
using Fieldmark.Game.Tests.Network;
using Microsoft.Extensions.DependencyInjection;
using Xunit;
using Xunit.Sdk;
using WatchResponse = Games.Corvane.TesselMobilePresentation.V1.WatchResponse;

namespace Fieldmark.Game.Tests;

/// <summary>
/// The real client without a window, stepped by the test. Game time runs as fast as the test steps, but not while a call to the game's
/// own backend waits for its answer: how long that takes says only how busy the machine is.
/// </summary>
public sealed partial class TestGame : IDisposable
{
    public const double Frame = 1 / 60.0;

    readonly TemporaryFolder? _ownFolder;
    readonly ITest? _test = TestContext.Current.Test;
    readonly GameOptions _options;
    readonly List<string> _expected = [];
    RequestProvider _requests = null!;
    bool _hasFailed;
    double _busySince = double.PositiveInfinity;

    /// <param name="firstUrl">"/init" to start as players do, with the splash; null leaves the stage empty.</param>
    public TestGame(
        string? dataFolder = null, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null, string? firstUrl = null,
        params string[] configuration)
        : this(new GameOptions { DataFolder = dataFolder, FirstUrl = firstUrl, ConfigOverrides = configuration }, timeProvider, replace)
    {
    }

    public TestGame(GameOptions options, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null)
    {
        options = options with
        {
            DataFolder = options.DataFolder ?? (_ownFolder = new()).Path,
            ConfigOverrides = [.. options.ConfigOverrides, """{"debug": true}"""],
        };
        _options = options;
        AppDomain.CurrentDomain.FirstChanceException += NoteFailure;
        // Whatever the machine speaks: journeys look for English words.
        Runtime = new Runtime(timeProvider ?? JumpingClock.Common, Log) { Device = new() { Culture = CultureInfo.InvariantCulture } };
        Client = new GameClient(Runtime, options, services =>
        {
            // Tests leave the keyring of whoever runs them alone.
            services.Register(context => context.Resolve<FileKeyStore>()).As<IKeyStore>();
            services.RegisterInstance(new ReviewConfig { MaxTimesSeen = 0 });
            services.RegisterBuildCallback(scope =>
            {
                _requests = scope.Resolve<RequestProvider>();
                scope.Resolve<ISceneNavigator>().IsBusy.Subscribe(isBusy => _busySince = isBusy ? Runtime.Time.Now : double.PositiveInfinity);
            });
            services.Intercept<IFrontendApi>((_, answer) =>
                answer is IObservable<WatchResponse> states ? states.Do(state => PartsTold.UnionWith(PartsOf(state))) : answer);
            replace?.Invoke(services);
        });
    }

    /// <summary>
    /// Has players asked for a review, as they are in the real game, when it is given as what to replace. Elsewhere a rare card or a good
    /// match would only bring the question into a journey's way.
    /// </summary>
    public static void AskForReviews(ContainerBuilder services) => services.RegisterInstance(new ReviewConfig());

    /// <summary>The parts of the player's state that have arrived. Whoever waits for one to come again clears it.</summary>
    public HashSet<int> PartsTold { get; } = [];

    public static IEnumerable<int> PartsOf(WatchResponse state) =>
        from part in WatchResponse.Descriptor.Fields.InFieldNumberOrder()
        where part.HasPresence && part.Accessor.HasValue(state)
        select part.FieldNumber;

    /// <summary>Starts a backend in this folder. By default it meets the same date and the same luck every time.</summary>
    public static LocalBackend StartBackend(string folder, Func<LocalBackendOptions, LocalBackendOptions>? change = null)
    {
        var options = new LocalBackendOptions
        {
            Folder = folder, DrawAhead = false, Time = JumpingClock.Common, Dice = static topic => new(topic),
        };
        // Not on this thread, whose continuations may be waiting for a frame of the game.
        return Task.Run(() => LocalBackend.Start(change?.Invoke(options) ?? options)).Result;
    }

    /// <summary>
    /// Starts the game as players do, with a backend of its own in the same process. Both keep their files in the folder, if one is given.
    /// </summary>
    /// <param name="backend">Changes how the backend is started.</param>
    /// <param name="hasLine">Puts a <see cref="Line"/> between the two.</param>
    /// <param name="way">Leads the game to whatever else stands before its backend.</param>
    /// <param name="isElsewhere">The backend is somebody else's, so the key to its accounts stays with the machine.</param>
    public static TestGame Play(
        string? folder = null, TimeProvider? timeProvider = null, Action<ContainerBuilder>? replace = null, Player player = Player.New,
        Func<LocalBackendOptions, LocalBackendOptions>? backend = null, bool hasLine = false,
        Func<BackendAddress, BackendAddress>? way = null, bool isElsewhere = false)
    {
        timeProvider ??= JumpingClock.Common;
        var own = folder == null ? new TemporaryFolder() : null;
        folder ??= own!.Path;
        var started = StartBackend(Path.Join(folder, "backend"), options =>
        {
            options = options with { Time = timeProvider, PastAcademy = player != Player.New, RichPlayers = player == Player.Rich };
            return backend?.Invoke(options) ?? options;
        });
        var address = BackendAddress.OnThisMachine(started.GrpcPort, started.FilePort);
        address = way?.Invoke(address) ?? address;
        var line = hasLine ? new Line(address.GrpcPort) : null;
        address = address with { GrpcPort = line?.Port ?? address.GrpcPort };
        var options = new GameOptions
        {
            DataFolder = Path.Join(folder, "client"),
            OwnCluster = isElsewhere ? null : "local",
            ConfigOverrides = [address.Configuration],
            SkipTutorial = player != Player.New,
        };
        return new TestGame(options, timeProvider, replace) { Backend = started, Line = line, OwnFolder = own };
    }

    /// <summary>A second game on the same folder and before the same backend, as somebody has who starts it twice.</summary>
    /// <param name="folder">Another folder, for a second device.</param>
    public TestGame PlayTwice(string? folder = null) =>
        new(folder == null ? _options : _options with { DataFolder = folder }, Runtime.TimeProvider);

    /// <summary>Like <see cref="Play"/>, and goes on to the home screen: by default as somebody to whom everything is open.</summary>
    public static TestGame AtHome(
        Player player = Player.PastAcademy, string? folder = null, TimeProvider? timeProvider = null,
        Action<ContainerBuilder>? replace = null,
        Func<LocalBackendOptions, LocalBackendOptions>? backend = null)
    {
        var game = Play(folder, timeProvider, replace, player, backend);
        game.GoHome();
        return game;
    }

    /// <summary>The game's own backend, if it was started with one.</summary>
    public LocalBackend? Backend { get; private init; }

    public Line? Line { get; private init; }

    /// <summary>The signed-in player as the game's own backend has him.</summary>
    public Fieldmark.Backend.Players.PlayerState Kept
    {
        get
        {
            var id = First(Get<IProfileService>().PlayerId);
            return Task.Run(() => Backend!.Services.GetRequiredService<PlayerStore>().Find(id)).Result!.State!;
        }
    }

    public Runtime Runtime { get; }

    public GameClient Client { get; }

    public RecordingLogger Log { get; } = new();

    TemporaryFolder? OwnFolder { init => _ownFolder = value; }

    public T Get<T>() where T : notnull => Client.Get<T>();

    /// <summary>Whether the player has arrived at home. The manager may be there too.</summary>
    public bool IsHome
    {
        get
        {
            if (Runtime.Scenes.Active?.Name is not ("Frontend" or "Manager") || !Runtime.Scenes.Any(scene => scene.Name == "Frontend"))
                return false;
            // None while the game begins anew.
            var isBusy = true;
            Runtime.Scenes.FindAll<SceneNavigator>().SingleOrDefault()?.IsBusy.Subscribe(now => isBusy = now).Dispose();
            return !isBusy;
        }
    }

    /// <summary>From the splash to the home screen. Somebody new begins on the way, and is welcomed.</summary>
    public void GoHome()
    {
        StepUntil(() => Shows("Kick off") || IsHome, "A way home");
        if (!IsHome)
            Tap("Kick off");
        StepUntil(() => IsHome, "The home screen");
        HearTheManagerUntil("HomeScreenPopup");
        Step(1);
    }

    /// <summary>Waits until no dialog lies over the page, and it has come to rest.</summary>
    public void Settle()
    {
        StepUntil(() => IsHome, "The page without a dialog");
        Step(0.5);
    }

    /// <summary>Lets the manager say what he has to, until this stage of the tutorial is completed.</summary>
    public void HearTheManagerUntil(string stage)
    {
        var isCompleted = false;
        using var following = Get<IFtueService>().FtueStagesCompleted.Subscribe(stages => isCompleted = stages.Contains(stage));
        StepUntil(() =>
        {
            HearTheManager();
            return isCompleted;
        }, $"The end of \"{stage}\"");
    }

    /// <summary>Lets the manager go on, if he is there.</summary>
    public void HearTheManager() => Runtime.Scenes.FindAll<ManagerViewModel>().FirstOrDefault()?.Object.FindAll<Button>().Last().Click();

    /// <summary>Makes the explanations of the cards page and the market due again. The player ends up in the store.</summary>
    public void ForgetExplanationsOfScreens()
    {
        // For a moment all stages are gone, and at home the manager would welcome a newcomer.
        Tap("Store");
        Step(1);
        var tutorial = Get<IFtueService>();
        var kept = First(tutorial.FtueStagesCompleted).Where(stage => stage == "HomeScreenPopup" || !stage.EndsWith("ScreenPopup"));
        First(tutorial.DeleteFtue());
        foreach (var stage in kept)
            tutorial.CompleteFtueStage(stage);
    }

    /// <summary>Runs frames worth this much game time, at least one.</summary>
    public void Step(double seconds = Frame)
    {
        for (var left = seconds; left > 1e-6; left -= Frame)
            RunFrame(Math.Min(left, Frame));
    }

    /// <summary>Steps until the condition holds; fails after this much game time and, on a busy machine, a real minute.</summary>
    public void StepUntil(Func<bool> condition, string? what = null, double limit = 60)
    {
        var end = Runtime.Time.UnscaledNow + limit;
        var started = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Runtime.Time.UnscaledNow > end && Stopwatch.GetElapsedTime(started) > TimeSpan.FromSeconds(60))
                Assert.Fail(
                    $"{what ?? "It"} did not happen. On the stage: {string.Join(" | ", Texts)}\nLog:\n{string.Join('\n', Log.All)}");
            RunFrame(Frame);
            // Past the limit only other threads can still help.
            if (Runtime.Time.UnscaledNow > end)
                Thread.Sleep(1);
        }
    }

    /// <summary>Waits for what comes from the backend, and lets no game time pass meanwhile.</summary>
    public void Hear(Func<bool> condition, string what)
    {
        var started = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(started) > TimeSpan.FromSeconds(60))
                Assert.Fail($"{what} did not come.\nLog:\n{string.Join('\n', Log.All)}");
            Thread.Sleep(1);
            // Speeds are ways divided by times, so the frame takes a little.
            Runtime.Step(1e-6);
        }
    }

    void RunFrame(double seconds)
    {
        Runtime.Step(seconds);
        // A line that can be cut holds answers back on purpose.
        if (Backend != null && Line == null)
            Hear(() => _requests.Unanswered == 0, "The answer to a call");
        // A screen has 15 seconds to load. What it may wait for beside calls, such as streams, goes by another clock.
        if (Runtime.Time.Now - _busySince > 5)
            Thread.Sleep(10);
    }

    /// <summary>Steps until the stream has yielded, and answers its first value.</summary>
    public T First<T>(IObservable<T> stream)
    {
        var task = Inside(() =>
            System.Reactive.Threading.Tasks.TaskObservableExtensions.ToTask(System.Reactive.Linq.Observable.FirstAsync(stream)));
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

    /// <summary>Lets exceptions be logged that hold one of these texts: a type, an error code. Any other one fails a journey.</summary>
    public TestGame Expect(params string[] texts)
    {
        _expected.AddRange(texts);
        return this;
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.FirstChanceException -= NoteFailure;
        // Tests of single services provoke failures all the time, and read the log themselves.
        var isJourney = Backend != null || _expected.Count > 0;
        // Every sign-in lasts only so long, and is then renewed.
        _expected.Add("auth_token_expired");
        var unexpected = isJourney && !_hasFailed
            ? Log.Exceptions.Where(logged => !_expected.Any(logged.Contains)).Distinct().ToArray()
            : [];
        if (_hasFailed || unexpected.Length > 0)
            SavePicture($"failed-{_test?.TestCase.TestMethodName}");
        Client.Dispose();
        SpinWait.SpinUntil(() => Runtime.Saves.AreDone, TimeSpan.FromSeconds(5));
        Runtime.Dispose();
        Line?.Dispose();
        if (Backend != null)
            Task.Run(async () => await Backend.DisposeAsync()).Wait();
        _ownFolder?.Dispose();
        if (unexpected.Length == 0)
            return;
        var before = Log.All.TakeWhile(line => !line.EndsWith(unexpected[0], StringComparison.Ordinal)).TakeLast(20);
        Assert.Fail($"The game has logged what the test didn't expect:\n{string.Join("\n\n", unexpected)}\n\n"
            + $"Just before:\n{string.Join('\n', before)}");
    }

    /// <summary>A test that fails leaves through <see cref="Dispose"/> like any other, so it has to be noticed on the way.</summary>
    void NoteFailure(object? sender, FirstChanceExceptionEventArgs thrown) =>
        _hasFailed |= thrown.Exception is XunitException && TestContext.Current.Test == _test;
}

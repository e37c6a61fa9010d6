using System.Diagnostics;
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.App;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;
using MatchType = Fieldmark.Client.Core.MatchType;

namespace Fieldmark.Bench;

/// <summary>The whole game with its backend, and the tests' pointer player before it.</summary>
sealed class PlayedGame : IDisposable
{
    public const double Frame = 1 / 60.0;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);

    readonly BenchBackend _backend;
    readonly GameClient _client;
    readonly TimeProvider? _pauses;
    double? _lead;

    /// <param name="pauses">The clock by which the computer thinks; without one it answers at once.</param>
    public PlayedGame(int seed, TimeProvider? pauses = null, bool isRich = false)
    {
        _pauses = pauses;
        _backend = new BenchBackend(usual => usual with
        {
            PastAcademy = true,
            RichPlayers = isRich,
            MatchPauses = pauses != null,
            Time = pauses ?? TimeProvider.System,
        });
        var options = _backend.GameOptions with { SkipTutorial = true, BeginAtOnce = true };
        _client = new GameClient(Runtime, options, services => services.Register(all => all.Resolve<FileKeyStore>()).As<IKeyStore>());
        _client.Get<IMatchService>().GameState.Subscribe(state => Newest = state);
        Player = new PointerPlayer(Runtime, new Random(seed));
        StepUntil(() => IsIn("Frontend"));
    }

    public Runtime Runtime { get; } = new(log: new SwitchableLogger());

    public PointerPlayer Player { get; }

    /// <summary>Shows also what comes before a match, as a player's window does.</summary>
    public BenchWindow? Window { get; init; }

    /// <summary>What the server said last.</summary>
    public GameState Newest { get; private set; } = new();

    /// <summary>Matches differ, so seven are played side by side, each with a seed of its own.</summary>
    public static T[] Seven<T>(Func<int, T> play) =>
    [
        .. Enumerable.Range(0, 7).Select(seed => Task.Factory.StartNew(() => play(seed), TaskCreationOptions.LongRunning)).ToArray()
            .Select(match => match.Result),
    ];

    /// <summary>Opens a screen or a dialog, and lets the player look at it for a moment.</summary>
    public void Visit(string url, Parameters? parameters = null)
    {
        _client.Get<INavigationService>().PushState(url, parameters);
        var left = 60;
        StepUntil(() => !IsBusy && left-- <= 0);
    }

    /// <summary>From the press on "Find match" for a friendly to the first sight of the pitch, in real time. The match is given up then.</summary>
    public TimeSpan FindMatch()
    {
        Visit("/frontend/deck-selection", new() { { "MatchType", MatchType.Friendly } });
        var text = Runtime.Texts.Get("lobby.deck.findMatch");
        SKPoint place = Runtime.Stage.ToWindow(Runtime.Scenes.FindAll<Label>().Single(label => label.Text == text).Object.StageMiddle);
        Runtime.Input.Press(0, place);
        Runtime.Input.Release(0, place);
        var (start, last) = (Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp());
        for (string? shown = null; !IsIn("Match");)
        {
            var now = Stopwatch.GetTimestamp();
            if (shown != Runtime.Scenes.Active?.Name)
                Console.Error.WriteLine(
                    $"{Stopwatch.GetElapsedTime(start, now).TotalMilliseconds:0} ms: {shown = Runtime.Scenes.Active?.Name}");
            Runtime.Step(Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            Window?.Frame(Runtime.Draw);
            last = now;
            var rest = TimeSpan.FromSeconds(Frame) - Stopwatch.GetElapsedTime(now);
            Thread.Sleep(rest > TimeSpan.Zero ? rest : TimeSpan.Zero);
        }
        var waited = Stopwatch.GetElapsedTime(start);
        _client.Get<IMatchReconnectService>().GiveUpMatch();
        StepUntil(() => IsIn("Frontend"));
        return waited;
    }

    /// <summary>Plays a friendly, and goes home.</summary>
    /// <param name="step">Runs a frame, from the first sight of the pitch to the end screen.</param>
    public void PlayMatch(Action step)
    {
        var season = _client.Get<ISeasonsService>().ActiveSeason.Latest().First()!;
        var navigation = _client.Get<INavigationService>();
        navigation.PushState($"/matchmaking/{MatchType.Friendly}", new() { { "seasonId", season.Id }, { "DeckId", "deck-0" } });
        StepUntil(() => IsIn("Match"));
        var (shown, since) = (Newest, Stopwatch.StartNew());
        while (Player.EndButton == null)
        {
            if (shown != Newest)
                (shown, since) = (Newest, Stopwatch.StartNew());
            if (since.Elapsed > Patience)
                throw new TimeoutException($"The match stands still in state {shown.UpdateIndex}, behind {Runtime.Scenes.Active?.Name}.");
            Player.Act();
            step();
        }
        Player.EndButton.Click();
        StepUntil(() => Player.Screen == null && !IsBusy);
    }

    /// <summary>Waits until the clock has come as far as the game.</summary>
    public void KeepPace()
    {
        _lead ??= Runtime.Time.Now - Seconds();
        while (Runtime.Time.Now - _lead > Seconds())
            Thread.Sleep(1);

        double Seconds() => (double)_pauses!.GetTimestamp() / _pauses.TimestampFrequency;
    }

    public void Dispose()
    {
        _client.Dispose();
        SpinWait.SpinUntil(() => Runtime.Saves.AreDone, TimeSpan.FromSeconds(5));
        Runtime.Dispose();
        _backend.Dispose();
    }

    bool IsBusy => _client.Get<ISceneNavigator>().IsBusy.Latest().First();

    bool IsIn(string scene) => Runtime.Scenes.Active?.Name == scene && !IsBusy;

    void StepUntil(Func<bool> condition)
    {
        for (; !condition(); Thread.Sleep(4))
        {
            Runtime.Step(Frame);
            Window?.Frame(Runtime.Draw);
        }
    }
}

using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Network;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>A backend, and the games of rich players who reach it over lines that can be spoilt.</summary>
sealed class Stadium : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly Dictionary<string, TestGame> _games = [];
    readonly Dictionary<string, BadLine> _lines = [];
    readonly TimeProvider? _clientTime;
    readonly Func<LocalBackend> _startBackend;

    public Stadium(TimeProvider? clientTime = null, TimeProvider? backendTime = null, bool pauses = false)
    {
        _clientTime = clientTime;
        _startBackend = () => TestGame.StartBackend(BackendFolder, options => options with
        {
            PastAcademy = true, RichPlayers = true, MatchPauses = pauses, Time = backendTime ?? options.Time,
        });
        Backend = _startBackend();
    }

    public LocalBackend Backend { get; private set; }

    public string BackendFolder => _folder["backend"];

    /// <summary>That of the machine at home.</summary>
    public BadLine Line => LineOf("home");

    public BadLine LineOf(string machine) =>
        _lines.TryGetValue(machine, out var line) ? line : _lines[machine] = new BadLine(Backend.GrpcPort);

    /// <summary>Starts the game on a machine, at its splash. One that ran there ends first, without a word to the backend.</summary>
    /// <param name="time">The machine's own clock, if it has one.</param>
    public Seat Start(string machine = "home", TimeProvider? time = null)
    {
        Close(machine);
        var address = BackendAddress.OnThisMachine(LineOf(machine).Port, Backend.FilePort) with { IsElsewhere = machine != "home" };
        var options = new GameOptions
        {
            DataFolder = _folder[machine],
            ConfigOverrides = [address.Configuration],
            SkipTutorial = true,
            BeginAtOnce = true,
        };
        return new Seat(_games[machine] = new TestGame(options, time ?? _clientTime));
    }

    public Seat AtHome(string machine = "home", TimeProvider? time = null)
    {
        // A fast clock would leave a busy machine no time for the way there.
        var fast = (time ?? _clientTime) as FastClock;
        var speed = fast?.Speed ?? 1;
        fast?.Speed = 1;
        var seat = Start(machine, time);
        seat.Game.GoHome();
        fast?.Speed = speed;
        return seat;
    }

    /// <param name="meanwhile">What happens to the backend's folder while none runs there.</param>
    public void RestartBackend(Action meanwhile)
    {
        StopBackend();
        meanwhile();
        Backend = _startBackend();
    }

    public void Close(string machine)
    {
        if (!_games.Remove(machine, out var running))
            return;
        LineOf(machine).Cut();
        End(running);
    }

    public void Dispose()
    {
        foreach (var game in _games.Values)
            End(game);
        foreach (var line in _lines.Values)
            line.Dispose();
        StopBackend();
        _folder.Dispose();
    }

    void StopBackend() => Task.Run(async () => await Backend.DisposeAsync()).Wait();

    /// <summary>A bad line makes calls fail, but nothing in the match's own code.</summary>
    static void End(TestGame game)
    {
        game.Dispose();
        Assert.DoesNotContain(game.Log.Exceptions, logged => logged.Contains("Fieldmark.Game.Match"));
    }
}

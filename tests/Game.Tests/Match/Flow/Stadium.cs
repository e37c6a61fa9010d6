using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Network;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>A backend behind a line that can be spoilt, and the games of rich players that reach it over that line.</summary>
sealed class Stadium : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly Dictionary<string, TestGame> _games = [];
    readonly TimeProvider? _clientTime;

    public Stadium(TimeProvider? clientTime = null, TimeProvider? backendTime = null, bool pauses = false)
    {
        _clientTime = clientTime;
        Backend = Task.Run(() => LocalBackend.Start(new()
        {
            Folder = _folder["backend"],
            DrawAhead = false,
            PastAcademy = true,
            RichPlayers = true,
            MatchPauses = pauses,
            Time = backendTime ?? TimeProvider.System,
        })).Result;
        Line = new BadLine(Backend.GrpcPort);
    }

    public LocalBackend Backend { get; }

    public BadLine Line { get; }

    /// <summary>Starts the game on a machine, at its splash. One that ran there ends first, without a word to the backend.</summary>
    public Seat Start(string machine = "home")
    {
        if (_games.Remove(machine, out var running))
        {
            Line.Cut();
            End(running);
        }
        var address = BackendAddress.OnThisMachine(Line.Port, Backend.FilePort);
        var options = new GameOptions
        {
            DataFolder = _folder[machine],
            ConfigOverrides = [address.Configuration],
            SkipTutorial = true,
            BeginAtOnce = true,
        };
        return new Seat(_games[machine] = new TestGame(options, _clientTime));
    }

    public Seat AtHome(string machine = "home")
    {
        // A fast clock would leave a busy machine no time for the way there.
        var fast = _clientTime as FastClock;
        var speed = fast?.Speed ?? 1;
        fast?.Speed = 1;
        var seat = Start(machine);
        seat.Game.GoHome();
        fast?.Speed = speed;
        return seat;
    }

    public void Dispose()
    {
        foreach (var game in _games.Values)
            End(game);
        Line.Dispose();
        Task.Run(async () => await Backend.DisposeAsync()).Wait();
        _folder.Dispose();
    }

    /// <summary>A bad line makes calls fail, but nothing in the match's own code.</summary>
    static void End(TestGame game)
    {
        game.Dispose();
        Assert.DoesNotContain(game.Log.Exceptions, logged => logged.Contains("Fieldmark.Game.Match"));
    }
}

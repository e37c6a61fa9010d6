/*
 * Tests what is saved of a running match and when a newly started game uses it. `LeaveDuringMatch`
 * joins a match, reports a state as seen and closes the game; `Start` then opens another game on
 * the same folder and clock, and `GoOn` asks it to reconnect and waits for the navigation that
 * follows. The tests tamper with the folder, the clock, the user or the cluster in between.
 * `_place` and `_parameters` hold the latest navigation of whichever game moved last.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Saved;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Match;

/// <summary>What a game that is started anew knows of the match that was left.</summary>
public sealed class MatchReconnectTests : IDisposable
{
    /// <summary>
    /// Shared by all games of a test, which is how one finds what another has saved.
    /// </summary>
    readonly TemporaryFolder _folder = new();
    readonly ScriptedMatchServer _server = new();
    readonly FakeTimeProvider _time = new(JumpingClock.Midweek);
    /// <summary>
    /// Null between the start of `GoOn` and the navigation that answers it.
    /// </summary>
    string? _place;
    Parameters? _parameters;

    /// <summary>
    /// Hides the framework's class of the same name, hence `System.IO.File` written out in the
    /// tests.
    /// </summary>
    string File => _folder["matchSave"];

    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void Comes_back_to_the_last_state_that_was_seen()
    {
        LeaveDuringMatch();
        var saved = JObject.Parse(System.IO.File.ReadAllText(File));
        // Names and order are compared as one string, so a member that is added, renamed or moved
        // fails here.
        Assert.Equal(
            "MatchFoundResponse StartIndex Reconnecting GameMode ReconnectTime UserId Cluster IsAtBackend",
            string.Join(' ', saved.Properties().Select(member => member.Name)));
        Assert.Equal("key", saved.SelectToken("MatchFoundResponse.Match.JoinToken"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(File));

        // The match may have stood still as long as the player was away.
        _time.Advance(TimeSpan.FromDays(400));
        using var game = Start();
        GoOn(game);
        Assert.Equal("/match", _place);
        var options = _parameters!.GetParam<MatchStartOptions>("matchStartOptions")!;
        // 7 is the index that `LeaveDuringMatch` reported as seen, not the -1 it joined with.
        Assert.Equal(
            (_server.Found(), 7, true, GameMode.Competitive),
            (options.MatchFoundResponse, options.StartIndex, options.Reconnecting, options.GameMode));

        // Whoever doesn't want to wait can give the match up, though not at once.
        var loading = _parameters.GetParam<LoadingScreenOptions>("LoadingScreenOptions")!;
        var showCancel = false;
        using var _ = loading.ShowCancel!.Subscribe(show => showCancel = show);
        // The offer has to appear between 4.5 and 5.5 after the subscription.
        game.Step(4.5);
        Assert.False(showCancel);
        game.Step(1);
        Assert.True(showCancel);
        // Not awaited, so the cancel below comes while the join may still be under way.
        var joining = game.Get<IMatchService>().JoinMatch(options);
        loading.OnCancelClicked!();
        // The screen changes within the click; the concession and the removal of the save are
        // waited for afterwards.
        Assert.Equal("/frontend", _place);
        game.StepUntil(() => joining.IsCompleted && game.Runtime.Saves.AreDone);
        Assert.False(System.IO.File.Exists(File));
        Assert.Contains("""{ "type": "concede" }""", _server.Received);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Finds_the_match_where_its_backend_is_now_unless_it_has_a_server_of_its_own(bool isAtBackend)
    {
        // If the saved match ran on the backend's own port, the port now configured, 3, replaces
        // it. Saved with backend port 2, the match's port differs from the backend's, and the
        // server's own is kept.
        LeaveDuringMatch(backendPort: isAtBackend ? _server.Port : 2);
        using var game = Start(backendPort: 3);
        GoOn(game);
        var server = _parameters!.GetParam<MatchStartOptions>("matchStartOptions")!.MatchFoundResponse.Server;
        Assert.Equal(("127.0.0.1", isAtBackend ? 3 : _server.Port), (server.Address, server.GrpcPort));
    }

    [Fact]
    public void Finds_the_match_of_a_game_that_was_killed_beside_another_although_that_has_played_since()
    {
        TestGame? other = null;
        LeaveDuringMatch(_ =>
        {
            // Starts while the first game is still open on the same folder, so two games are
            // running side by side.
            other = Start();
            GoOn(other);
        });
        using (other)
        {
            var service = other!.Get<IMatchService>();
            // A different token makes this a different match, so the final comparison shows whose
            // save was found.
            var joining = service.JoinMatch(new(_server.Found(token: "other"), GameMode.Training, -1));
            other.StepUntil(() => joining.IsCompleted);
            // Completing this match must clear only its own save and leave that of the first game.
            service.MatchCompleted();
            other.StepUntil(() => other.Runtime.Saves.AreDone);
        }
        using var game = Start();
        GoOn(game);
        Assert.Equal(_server.Found(), _parameters?.GetParam<MatchStartOptions>("matchStartOptions")?.MatchFoundResponse);
    }

    [Theory]
    [InlineData("{")]
    [InlineData("")]
    [InlineData(null)]
    public void Comes_back_although_its_record_is_damaged(string? content)
    {
        LeaveDuringMatch();
        // Only the main file is touched; its backup stays and has to be enough. Null leaves the
        // file missing, the other cases leave it empty or cut short.
        System.IO.File.Delete(File);
        if (content != null)
            System.IO.File.WriteAllText(File, content);
        using var game = Start();
        GoOn(game);
        Assert.Equal("/match", _place);
        Assert.Equal(_server.Found(), _parameters!.GetParam<MatchStartOptions>("matchStartOptions")!.MatchFoundResponse);
    }

    [Theory]
    [InlineData("somebody else")]
    [InlineData("another backend")]
    [InlineData("completed")]
    [InlineData("given up")]
    [InlineData("refused")]
    [InlineData("damaged")]
    [InlineData("too late")]
    public void Goes_on_to_the_frontend_when_there_is_nothing_to_come_back_to(string why)
    {
        // The callback runs while the first game is still open, so these two cases are saved by
        // the game that played the match.
        LeaveDuringMatch(game =>
        {
            var service = game.Get<IMatchService>();
            if (why == "completed")
                service.MatchCompleted();
            if (why == "given up")
            {
                // The later index must not write the deleted save again.
                game.Get<IMatchReconnectService>().DeleteMatchSave();
                // The screen may still be showing a state.
                service.SetLatestGameDeltaIndex(8);
            }
        });
        // With the backup ruined as well, nothing readable is left to fall back on.
        if (why == "damaged")
            foreach (var file in (string[])[File, File + ".backup"])
                System.IO.File.WriteAllText(file, "{");
        // Ten times the 400 days after which another test still finds its match.
        if (why == "too late")
            _time.Advance(TimeSpan.FromDays(4000));
        using var game = Start();
        if (why == "somebody else")
            game.Get<ILocalGameDataService>().PreferUserId("other");
        // Both clusters have the same host and port, so the name alone makes the difference.
        if (why == "another backend")
            game.Get<ILocalGameDataService>().SetCluster("elsewhere");
        if (why == "refused")
        {
            // The save is still good at this point and leads to the match; only the refused join
            // makes the game forget it, and the second `GoOn` below checks that.
            GoOn(game);
            _server.Joins = [_ => throw ScriptedMatchServer.Stream.Refuse(Grpc.Core.StatusCode.NotFound, "match_not_found")];
            var isForgotten = false;
            using var _ = game.Get<IMatchService>().MatchStartOptions.Subscribe(options => isForgotten = options == null);
            game.Get<IMatchService>().JoinMatch(_parameters!.GetParam<MatchStartOptions>("matchStartOptions")!);
            game.StepUntil(() => isForgotten && _place == "/frontend/error-popup");
        }
        GoOn(game);
        Assert.Equal("/frontend", _place);
    }

    /// <summary>Plays a match up to its eighth state and closes the game.</summary>
    void LeaveDuringMatch(Action<TestGame>? last = null, int backendPort = 1)
    {
        // Closed when the method returns, after `last` has run.
        using var game = Start(backendPort);
        // User and cluster are set before joining, since the save carries both.
        game.Get<ILocalGameDataService>().PreferUserId("me");
        game.Get<ILocalGameDataService>().SetCluster("local");
        var joining = game.Get<IMatchService>().JoinMatch(new(_server.Found(), GameMode.Competitive, -1));
        game.StepUntil(() => joining.IsCompleted);
        // Indexes start at 0, so 7 is the eighth state. It comes after the join has completed.
        game.Get<IMatchService>().SetLatestGameDeltaIndex(7);
        last?.Invoke(game);
        // Lets what is remembered of the player reach the disk too.
        game.Step(2);
    }

    TestGame Start(int backendPort = 1)
    {
        var cluster = new { host = "127.0.0.1", port = backendPort };
        var game = new TestGame(
            _folder.Path, _time, configuration: JsonConvert.SerializeObject(new { clusters = new { local = cluster, elsewhere = cluster } }));
        // Loaded before anything else is asked of the game, so that the user and cluster of the
        // last run are known.
        game.First(game.Get<ILocalGameDataService>().Load());
        game.Get<INavigationService>().OnLocationChanged += (url, parameters) => (_place, _parameters) = (url.AbsolutePath, parameters);
        return game;
    }

    void GoOn(TestGame game)
    {
        // Cleared first, or the wait would end at once on a place reached earlier.
        _place = null;
        game.Get<IMatchReconnectService>().ReconnectToMatch();
        game.StepUntil(() => _place != null);
    }
}

/*
 * Tests the match service inside a whole game, against a server whose answers each test scripts.
 * `Joins` decides what a connection receives, `OnAction` and `OnEcho` how calls are answered, and
 * `Received` shows what arrived. The constructor gathers error codes, places and remembered
 * options into fields that the tests compare. Nothing moves unless the game is stepped, so tests
 * wait with `StepUntil`, and raise the speed of `_clock` to get through long timeouts.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Engine;
using Grpc.Core;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Xunit;
using Stream = Fieldmark.Game.Tests.Match.ScriptedMatchServer.Stream;

namespace Fieldmark.Game.Tests.Match;

/// <summary>
/// The match session against a server that misbehaves. Time runs fast only where the server need not answer in time: on a busy machine it
/// takes tenths of a second.
/// </summary>
public sealed class MatchServiceTests : IDisposable
{
    const string Document = ScriptedMatchServer.Document;

    readonly ScriptedMatchServer _server = new();
    /// <summary>
    /// Begins at ordinary speed; a test that raises it lowers it again before the server has to
    /// answer in time.
    /// </summary>
    readonly FastClock _clock = new(1);
    readonly TestGame _game;
    /// <summary>
    /// An error may come without a code, hence the nullable entries.
    /// </summary>
    readonly List<string?> _errors = [], _places = [];
    readonly List<int> _states = [];
    /// <summary>
    /// What could be rejoined later; null once the service has forgotten the match.
    /// </summary>
    MatchStartOptions? _remembered;

    public MatchServiceTests()
    {
        // Registers a serialiser that really writes its file, because one test reads the log back.
        _game = new(timeProvider: _clock, replace: services => services.Register(services =>
            new DebugTrafficSerialiser(services.Resolve<IGameLogger>(), services.ResolveNamed<string>("networkTrafficFile")))
                .As<IDebugTrafficSerialiser>().SingleInstance());
        _game.Get<IErrorService>().ReportedError.Subscribe(error => _errors.Add(error.Code));
        _game.Get<INavigationService>().OnLocationChanged += (url, parameters) =>
        {
            // The words come in a popup.
            if (parameters?.GetParam<bool>("Dialog") != true)
                _places.Add(url.AbsolutePath);
        };
        Service.MatchStartOptions.Subscribe(options => _remembered = options);
    }

    /// <summary>
    /// Fetched anew at each use from the game, which keeps a single match service for all its
    /// screens.
    /// </summary>
    IMatchService Service => _game.Get<IMatchService>();

    public void Dispose()
    {
        // The game goes first, so that it isn't left trying to reach a server that has gone.
        _game.Dispose();
        _server.Dispose();
    }

    /// <summary>
    /// Host names are compared without regard to case, so "Study" matches "study"; a different
    /// host, or a backend that isn't allowed clear text, must be refused.
    /// </summary>
    [Theory]
    [InlineData("Study", true, true)]
    [InlineData("study", false, false)]
    [InlineData("kitchen", true, false)]
    public void Clear_text_that_is_allowed_to_a_backend_is_allowed_to_a_match_on_its_machine_only(string host, bool allows, bool opens)
    {
        var cluster = new Cluster { Host = host, AllowPlaintext = allows };
        // Nothing is sent before somebody joins.
        var failure = Record.Exception(() => MatchChannel.Open(_server.Found("study").Server, cluster, new RecordingLogger()).Dispose());
        Assert.Equal(opens, failure == null);
    }

    [Fact]
    public void Comes_back_over_a_new_line_and_shows_every_state_once()
    {
        // One script for each connection, taken in order: the first never answers, the second
        // breaks off, the third sends a broken change, and the last completes the match.
        _server.Joins =
        [
            // The headers come too late.
            stream => stream.Wait(),
            async stream =>
            {
                await stream.Send(Document, """{"path": ["turnNumber"], "replace": 2}""");
                throw new RpcException(new Status(StatusCode.Unavailable, "gone"));
            },
            // Damaged on the way, and nothing must be left of it.
            stream => stream.Open(Document, """{"path": ["turnNumber"], "replace": 2}""", """{"path": ["turnNumber"], "replace": "x"}"""),
            stream => stream.Open(Document, """{"path": ["turnNumber"], "replace": 2}""", """{"path": ["turnNumber"], "replace": 3}"""),
        ];
        var connecting = new List<bool>();
        // Subscribed before the join, so that the first attempt is recorded too.
        using var _ = Service.IsConnecting.ObserveOn(_game.Runtime.MainThread).Subscribe(connecting.Add);
        Assert.True(Join());
        // Subscribed after the join, so states that have come by then must have been kept for it.
        Follow();
        _game.StepUntil(() => _states.Count == 3);
        // The later lines send the document and turn 2 again, yet each turn appears once; the
        // broken change on the third line shows nothing.
        Assert.Equal([1, 2, 3], _states);
        // Four lines make only three spells of connecting: the first two attempts fall into one,
        // as nothing was shown between them. Leading values of false vary in number, so they are
        // cut and a single one is put back.
        Assert.Equal([false, true, false, true, false, true, false], connecting.SkipWhile(isConnecting => !isConnecting).Prepend(false));
        Assert.Empty(_errors);
    }

    public static TheoryData<string, bool, string?, bool> Ends => new()
    {
        // What happens, whether the match was joined, what the player is told, whether he can come back later.
        { "refused", false, "match_not_found", false },
        { "refused without a reason", false, null, false },
        { "nobody there", false, ErrorCodes.MatchConnectionLost, true },
        { "nobody there any more", false, ErrorCodes.MatchConnectionLost, true },
        { "unencrypted", false, ErrorCodes.InsecureCluster, false },
        { "ended without a result", true, ErrorCodes.MatchReconnectFailed, false },
        { "refused later", true, ErrorCodes.MatchJoinedElsewhere, true },
        { "never shown", false, ErrorCodes.MatchConnectionLost, true },
        { "not to be read", true, ErrorCodes.InvalidData, false },
    };

    [Theory]
    [MemberData(nameof(Ends))]
    public void Whatever_goes_wrong_ends_in_words_and_a_way_out(string what, bool isJoined, string? code, bool canComeBack)
    {
        // The last case also stands in where the match points elsewhere and this server is never
        // reached.
        _server.Joins =
        [
            what switch
            {
                "refused" => _ => throw Stream.Refuse(StatusCode.NotFound, "match_not_found"),
                "refused without a reason" => _ => throw new RpcException(new Status(StatusCode.PermissionDenied, "No")),
                "ended without a result" => stream => stream.Send(Document),
                "refused later" => async stream =>
                {
                    await stream.Send(Document);
                    throw Stream.Refuse(StatusCode.Aborted, "match_joined_elsewhere");
                },
                "never shown" => stream => stream.Open(),
                "not to be read" => stream => stream.Open(Document, """{"path": ["teams"], "replace": 7}"""),
                _ => stream => stream.Open(Document),
            },
        ];
        // Nobody listens on port 1. The foreign address isn't one to which clear text is allowed,
        // so that join fails before anything is sent.
        var found = what switch
        {
            "nobody there" or "nobody there any more" => _server.Found(port: 1),
            "unencrypted" => _server.Found("192.0.2.1"),
            _ => _server.Found(),
        };
        // Differs from a first join only in this flag, and has to end in the same way.
        var options = new MatchStartOptions(found, GameMode.Friendly, -1) { Reconnecting = what == "nobody there any more" };
        // Only the cases that wait for a timeout run fast; in the others the server has to answer,
        // and a busy machine might be too slow for it.
        if (found.Server.GrpcPort == 1 || what == "never shown")
            _clock.Speed = 50;
        Assert.Equal(isJoined, Join(options));
        _game.StepUntil(() => _errors.Count > 0, "The error");
        // Exactly one error, even where several attempts were made.
        Assert.Equal([code], _errors);
        // The same options stay remembered if the player may return, and nothing does otherwise.
        Assert.Equal(canComeBack ? options : null, _remembered);
        // Once a match was joined, the service leads the player out itself; before that, the false
        // result leaves it to the caller.
        Assert.Equal(isJoined ? ["/frontend"] : [], _places);
        Assert.False(_game.First(Service.IsConnecting));
        // A refusal is final: in all three cases that begin with this word there must be no second
        // attempt.
        if (what.StartsWith("refused", StringComparison.Ordinal))
            Assert.Equal(1, _server.JoinCount);
    }

    [Fact]
    public void Waits_for_the_other_side_as_long_as_the_server_answers()
    {
        // Holds the match back until the test has waited long enough.
        var isReady = new TaskCompletionSource();
        _server.Joins =
        [
            async stream =>
            {
                // This first answer is enough for the join to succeed, although the match isn't
                // ready.
                await stream.Send("""{"setupFinished": false}""");
                await isReady.Task;
                await stream.Open(Document);
            },
        ];
        Assert.True(Join());
        Follow();
        var since = _clock.GetTimestamp();
        // 40 seconds on the clock pass in about 8 real ones.
        _clock.Speed = 5;
        // Longer than anybody waits for a match to appear.
        _game.StepUntil(() => _clock.GetElapsedTime(since) > TimeSpan.FromSeconds(40));
        isReady.SetResult();
        // The unfinished setup counts as the first state, the document as the second.
        _game.StepUntil(() => _states.Count == 2, "The match");
        Assert.Empty(_errors);
    }

    [Fact]
    public void A_line_that_stays_dead_is_given_up_after_some_minutes()
    {
        Assert.True(Join());
        // Disposed again at the end of the test, so the server has to bear being closed twice.
        _server.Dispose();
        // The loss must have been noticed before the measuring starts and the clock is sped up.
        _game.StepUntil(() => _game.First(Service.IsConnecting));
        var lost = _clock.GetTimestamp();
        // Five minutes pass in half a second.
        _clock.Speed = 600;
        _game.StepUntil(() => _errors.Count > 0, "The error");
        Assert.Equal((ErrorCodes.MatchConnectionLost, "/frontend"), (_errors.Single(), _places.Single()));
        // Giving up the line doesn't give up the match: the player may still come back to it.
        Assert.NotNull(_remembered);
        // Measured from when the loss was noticed, so slightly less than five minutes has to be
        // accepted.
        Assert.True(_clock.GetElapsedTime(lost) > TimeSpan.FromMinutes(4.9));
    }

    [Fact]
    public void Notices_a_line_that_died_without_a_word()
    {
        var silent = new TaskCompletionSource();
        var echoes = 0;
        // Only the second echo hangs. The first shows a working line, and those after it must be
        // answered, or the new line would seem dead too. Counted with `Interlocked`, as echoes are
        // handled on the server's threads.
        _server.OnEcho = () => Interlocked.Increment(ref echoes) == 2 ? silent.Task : Task.CompletedTask;
        var pings = new List<long>();
        using var _ = Service.ConnectionPing.Subscribe(pings.Add);
        Assert.True(Join());
        var joins = _server.JoinCount;
        _clock.Speed = 15;
        // A ping of -1 reports that no answer came.
        _game.StepUntil(() => pings.Contains(-1), "The silence");
        // Back to ordinary speed, so that the new line gets its answer in time.
        _clock.Speed = 1;
        // Both are needed: a further join, and a ping that was answered after the silence.
        _game.StepUntil(() => _server.JoinCount > joins && pings[^1] >= 0, "A new line");
        // Lets the echo that was held back end before the server is closed.
        silent.SetResult();
        Assert.Empty(_errors);
    }

    [Fact]
    public void An_old_match_leaves_the_next_one_alone()
    {
        // Nobody answers at this port, so the join is still trying when the next match begins.
        var old = Service.JoinMatch(new(_server.Found(port: 1), GameMode.Friendly, -1));
        _game.Step(1);
        Assert.True(Join());
        // The newer join ends the older one with false rather than with an error.
        Assert.False(Await(old));
        Follow();
        _game.StepUntil(() => _states.Count == 1);

        // Disposing ends the session, not the service: the same object takes another join straight
        // afterwards.
        Service.Dispose();
        var stopped = Service.JoinMatch(new(_server.Found(port: 1), GameMode.Friendly, -1));
        // Disconnecting while a join is still trying completes it with false.
        Service.Disconnect();
        Assert.False(Await(stopped));
        // Neither abandoned join may have reported an error or left the sign of connecting on.
        Assert.Equal((0, false), (_errors.Count, _game.First(Service.IsConnecting)));
    }

    [Fact]
    public void Says_what_the_player_does_in_the_words_of_the_server()
    {
        Assert.True(Join());
        // Each entry holds the call, the exact JSON the server has to receive, and the text
        // expected in the traffic log.
        var service = Service;
        (Action Do, string Sent, string Logged)[] actions =
        [
            (() => service.DiscardCard("r", -1, null), """{ "id": "r", "type": "discardCard", "card": -1 }""", """-1"""),
            (() => service.ActionActivateAbility(
                "r", 2, "KICK",
                null), """{ "id": "r", "type": "chooseAction", "actionType": "activateAbility", "card": 2, "abilityId": "KICK" }""",
                    "\"2 KICK\""),
            (() => service.ActionMoveCard(
                "r", 2, new(1, 0),
                null), """{ "id": "r", "type": "chooseAction", "actionType": "moveCard", "card": 2, "position": { "x": 1, "y": 0 } }""",
                    "\"2 (1, 0)\""),
            (() => service.ActionPassBall(
                "r", 2, null), """{ "id": "r", "type": "chooseAction", "actionType": "passBall", "target": 2 }""", """2"""),
            (() => service.ActionPlaceCard(
                "r", 2, new(0, 1),
                null), """{ "id": "r", "type": "chooseAction", "actionType": "placeCard", "card": 2, "position": { "x": 0, "y": 1 } }""",
                    "\"2 (0, 1)\""),
            (() => service.ActionPlaceGoalkeeper(
                "r", 0, null), """{ "id": "r", "type": "chooseAction", "actionType": "placeGoalkeeper", "card": 0 }""", """0"""),
            (() => service.ActionSkillBoost(
                "r", 2, 3,
                null), """{ "id": "r", "type": "chooseAction", "actionType": "skillBoost", "target": 2, "duplicate": 3 }""", "\"2 3\""),
            (() => service.ActionYield("r", null), """{ "id": "r", "type": "chooseAction", "actionType": "yield" }""", "\"\""),
            (() => service.PickActiveCards(
                "r", [new(1, 4), new(0, 2)],
                null), """{ "id": "r", "type": "pickActiveCards", "cards": [ { "team": 1, "card": 4 }, { "team": 0, "card": 2 } ] }""",
                    "\"{ team: 1 card: 4 } { team: 0 card: 2 }\""),
            (() => service.PickSelectionCards("r", [], null), """{ "id": "r", "type": "pickCardsFromSelection", "cards": [ ] }""", "\"\""),
            (() => service.ConcedeGame(null), """{ "type": "concede" }""", "\"\""),
        ];
        foreach (var (act, sent, _) in actions)
        {
            act();
            // Waits for each message before the next call, which fixes the order both here and in
            // the log.
            _game.StepUntil(() => !_server.Received.IsEmpty);
            Assert.True(_server.Received.TryDequeue(out var received));
            Assert.Equal(sent, received);
        }

        var log = _game.Get<PersistentStore>().InternalStorage;
        // Closed first, so that everything has been written by the time the file is read.
        _game.Get<IDebugTrafficSerialiser>().Close();
        // Compared as JSON text: a lone number is logged as a number, such as -1, while several
        // values become one quoted string, such as "2 KICK".
        Assert.Equal(actions.Select(action => action.Logged), File.ReadAllLines(Path.Join(log, "delta-updates-log.txt"))
            .Select(line => JObject.Parse(line)["Data"]!.ToString(Formatting.None)));
    }

    [Fact]
    public void An_action_that_fails_is_given_back_once_and_a_concession_arrives_all_the_same()
    {
        var failures = 0;
        // Without a match the failure is reported within the call, so the count is already 1 on
        // the next line.
        Service.ActionYield("r", () => failures++);
        Assert.Equal(1, failures);

        Assert.True(Join());
        var isDown = true;
        _server.OnAction = () => isDown ? throw new RpcException(new Status(StatusCode.Unavailable, "")) : Task.CompletedTask;
        Service.ActionYield("r", () => failures++);
        _game.StepUntil(() => failures == 2);
        // The player may act again, so nothing on the screen may look as if it waited.
        Assert.Equal(0, _game.First(Service.LastActionTimestamp));
        Service.ConcedeGame(() => failures++);
        // The player doesn't wait for it.
        Service.Dispose();
        // Time for at least one attempt to fail while the server is still down.
        _game.Step(1);
        isDown = false;
        _game.StepUntil(() => !_server.Received.IsEmpty);
        // The concession outlives the session that sent it, and arrives only once.
        Assert.Equal("""{ "type": "concede" }""", Assert.Single(_server.Received));
        // Still 2: the failed attempts at conceding were repeated without telling the caller.
        Assert.Equal(2, failures);
    }

    [Theory]
    [InlineData(StatusCode.FailedPrecondition, "match_over")]
    [InlineData(StatusCode.NotFound, "match_not_found")]
    [InlineData(StatusCode.NotFound, "match_won_meanwhile")]
    public void A_match_that_has_ended_needs_no_concession(StatusCode status, string code)
    {
        var failures = 0;
        _server.OnAction = () => throw Stream.Refuse(status, code);
        Assert.True(Join());
        Service.ConcedeGame(() => failures++);
        // The concession goes on in the background and is waited for together with the saves.
        _game.StepUntil(() => _game.Runtime.Saves.AreDone);
        // One more step, so that a failure passed on to the main thread would be counted.
        _game.Step();
        Assert.Equal(0, failures);
        Assert.Empty(_game.Log.Errors);
    }

    [Fact]
    public void A_server_that_cannot_for_a_while_costs_neither_the_match_nor_a_move_nor_a_concession()
    {
        var isUnable = true;
        var slips = 0;
        _server.Joins =
        [
            async stream =>
            {
                // Throws for as long as the server is unable, so that no headers are sent;
                // afterwards the same script opens the match.
                await Slip();
                await stream.Open(Document);
            },
        ];
        _server.OnAction = Slip;
        // Longer than anybody waits for a server that says nothing.
        _clock.Speed = 2;
        var since = _clock.GetTimestamp();
        var joining = Service.JoinMatch(new(_server.Found(), GameMode.Friendly, -1));
        var connecting = new List<bool>();
        using (Service.IsConnecting.Subscribe(connecting.Add))
            _game.StepUntil(() => _clock.GetElapsedTime(since) > TimeSpan.FromSeconds(40));
        // After 40 seconds of refusals the first join is still trying, neither failed nor given
        // up.
        Assert.False(joining.IsCompleted);
        // The word of it doesn't come and go with every try.
        Assert.True(connecting.SkipWhile(isConnecting => !isConnecting).All(isConnecting => isConnecting));
        // It isn't overrun either.
        Assert.InRange(slips, 1, 21);
        (isUnable, _clock.Speed) = (false, 1);
        // The task from before the trouble succeeds; nobody had to join again.
        Assert.True(Await(joining));

        var failures = 0;
        (Action Act, double Seconds)[] actions =
        [
            (() => Service.ActionYield("r", () => failures++), 0),
            // Longer than for a server that says nothing.
            (() => Service.ConcedeGame(() => failures++), 65),
        ];
        foreach (var (act, seconds) in actions)
        {
            (isUnable, slips) = (true, 0);
            // What earlier actions left behind must not pass for this one.
            _server.Received.Clear();
            _clock.Speed = seconds > 0 ? 10 : 1;
            since = _clock.GetTimestamp();
            act();
            // Two slips prove that the action was sent again without the caller's help; the time
            // proves that it wasn't given up.
            _game.StepUntil(() => slips >= 2 && _clock.GetElapsedTime(since) > TimeSpan.FromSeconds(seconds), "The second try");
            (isUnable, _clock.Speed) = (false, 1);
            _game.StepUntil(() => !_server.Received.IsEmpty, "The action");
            // However many tries were needed, the action arrives once.
            Assert.Single(_server.Received);
        }
        Assert.Equal((0, 0), (failures, _errors.Count));

        Task Slip()
        {
            if (!isUnable)
                return Task.CompletedTask;
            // Joins and actions share this count, which is why it is reset before each action.
            Interlocked.Increment(ref slips);
            throw Stream.Refuse(StatusCode.Internal, "internal_error");
        }
    }

    [Fact]
    public void A_finished_match_is_left_and_forgotten()
    {
        // The match is over in the very first state, so joining must work even then.
        _server.Joins = [stream => stream.Open("""{"setupFinished": true, "endState": {"winningTeam": 1}}""")];
        Assert.True(Join());
        Service.AddNetworkErrorCount();
        Assert.Equal(
            (GameMode.Friendly, 1), (_game.First(Service.MatchTrackData).GameMode, _game.First(Service.MatchTrackData).NetworkErrorCount));
        // Forgets the options and the tracking data; the farewell to the server is sent on
        // disposal and waited for below.
        Service.MatchCompleted();
        Service.Dispose();
        _game.StepUntil(() => _server.Received.Contains("left"));
        Assert.Equal((null, GameMode.Invalid), (_remembered, _game.First(Service.MatchTrackData).GameMode));
        Assert.Empty(_errors);
    }

    bool Join(MatchStartOptions? options = null) => Await(Service.JoinMatch(options ?? new(_server.Found(), GameMode.Friendly, -1)));

    /// <summary>Only now, as a screen does that takes a while to load.</summary>
    void Follow() => Service.GameState.ObserveOn(_game.Runtime.MainThread).Subscribe(state => _states.Add(state.TurnNumber));

    /// <summary>
    /// Steps the game until the task is done, because the join may need the main thread, which
    /// blocking on `Result` would hold up. By then `Result` returns at once, or throws if the task
    /// failed.
    /// </summary>
    bool Await(Task<bool> task)
    {
        _game.StepUntil(() => task.IsCompleted);
        return task.Result;
    }
}

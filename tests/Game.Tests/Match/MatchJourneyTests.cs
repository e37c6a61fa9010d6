/*
 * Plays whole matches with the real client against a local backend and then compares each state
 * the client saw with the batches the server kept. Begin starts the backend, the game and the
 * finder, in that order; Go then takes one turn of the loop for the player and the game until the
 * match has an end. In the troubled matches Disturb harms the line, restarts the server or
 * restarts the game in between. Restarts replace the backend and game fields, so these must be
 * read anew each time, while the folder keeps what was saved.
 */
using Fieldmark.Backend;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Saved;
using Games.Corvane.Stonegate.V2;
using Microsoft.Extensions.DependencyInjection;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Match;

/// <summary>Whole matches between the real client and the real server, on good days and bad.</summary>
public sealed class MatchJourneyTests : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly BackendLog _backendLog = new();
    readonly List<string> _errors = [];
    LocalBackend _backend = null!;
    BadLine? _line;
    MatchFinder _finder = null!;
    TestGame _game = null!;
    TimeProvider _time = JumpingClock.Common;

    /// <summary>
    /// Only for a backend that makes its pauses. The client keeps the real time, or its patience would be over within a second.
    /// </summary>
    FastClock? _backendClock;
    /// <summary>
    /// The first numbers the folders of the clients, the second chooses the next trouble. Both run
    /// on through all matches of a test.
    /// </summary>
    int _starts, _troubles;

    /// <summary>
    /// The game and the finder go before the backend they talk to, and the folder goes after the
    /// backend that keeps its files there. The log is judged last, so that errors in it cannot
    /// prevent the cleaning up.
    /// </summary>
    public void Dispose()
    {
        _game.Dispose();
        _finder.Dispose();
        _line?.Dispose();
        StopBackend();
        _folder.Dispose();
        Assert.True(_backendLog.Errors.IsEmpty, string.Join("\n", _backendLog.Errors));
    }

    [Fact]
    public void Sees_at_every_moment_what_the_server_sees() => PlayInPeace(2);

    [Fact]
    public void Plays_against_a_computer_that_takes_its_time()
    {
        // Has to be set before Begin, since StartBackend decides by it whether the server makes
        // pauses and which clock it gets.
        _backendClock = new FastClock(1);
        PlayInPeace(1);
    }

    [Fact]
    public void Learns_the_game_in_the_academy()
    {
        Begin(JumpingClock.Common);
        foreach (var stage in Academy.Stages)
        {
            using var player = new MatchPlayer(_game, new(_finder.Find(stage), GameMode.Academy, -1), new Random(1));
            while (player.End == null)
                Go(player);
            Compare(player);
            Assert.Equal(0, player.Failures);
            LessonCues.Check(stage, player.States);
            // Ends this lesson for the client before the next one starts in the same game.
            _game.Get<IMatchService>().MatchCompleted();
        }
    }

    [Fact]
    public void Plays_every_match_to_its_end_whatever_happens_on_the_way() => PlayInTrouble(1, 1);

    [Fact]
    public void Goes_on_with_what_a_power_cut_has_left_of_the_match()
    {
        Begin(JumpingClock.Common);
        _line = new BadLine(_backend.GrpcPort);
        var found = _finder.Find();
        // The client is sent through the line, while the finder still talks to the backend
        // directly.
        found.Server.GrpcPort = _line.Port;
        using var player = new MatchPlayer(_game, new(found, GameMode.Friendly, -1), new Random(1));
        GoOnUntil(20);
        // The pattern also takes the files beside the database whose names go on after .db, as
        // they may hold part of its content.
        var matches = Directory.GetFiles(_folder["backend"], "matches.db*").ToDictionary(file => file, File.ReadAllBytes);
        var kept = Kept(player).Batches.Count;
        // Goes on past the copy. If 22 batches were kept, the match runs on to 32 states, and the
        // server will later know nothing of those after its 22.
        GoOnUntil(kept + 10);

        StopBackend();
        // Only once the backend has stopped, or it could still write over the old content.
        foreach (var (file, content) in matches)
            File.WriteAllBytes(file, content);
        StartBackend();
        while (player.End == null)
            Go(player);
        Compare(player, isWhole: false);

        void GoOnUntil(int states)
        {
            while (player.States.Count < states)
                Go(player);
        }
    }

    /// <summary>
    /// Explicit tests run only when they are asked for.
    /// </summary>
    [Theory(Explicit = true)]
    [InlineData(200)]
    public void Sees_what_the_server_sees_in_many_matches(int matches) => PlayInPeace(matches);

    [Theory(Explicit = true)]
    [InlineData(100, 1)]
    [InlineData(100, 2)]
    public void Plays_many_matches_to_their_end_whatever_happens(int matches, int seed) => PlayInTrouble(matches, seed);

    void PlayInPeace(int matches)
    {
        Begin(JumpingClock.Common);
        for (var i = 0; i < matches; i++)
        {
            // The seed is the number of the match, so each match gets the same random choices in
            // every run.
            using var player = new MatchPlayer(_game, new(_finder.Find(), GameMode.Friendly, -1), new Random(i));
            // The first state takes long on a cold machine, and that must not cost the player a turn.
            while (player.States.Count == 0)
                Go(player);
            // The clock runs at its first speed until a state has arrived, then forty times as
            // fast. Without a backend clock nothing happens here.
            _backendClock?.Speed = 40;
            while (player.End == null)
                Go(player);
            Compare(player);
            Assert.Equal(0, player.Failures);
            Leave(i + 1);
        }
        Assert.Empty(_errors);
    }

    void PlayInTrouble(int matches, int seed)
    {
        Begin(JumpingClock.Common);
        _line = new BadLine(_backend.GrpcPort);
        var random = new Random(seed);
        for (var i = 0; i < matches; i++)
        {
            var found = _finder.Find();
            found.Server.GrpcPort = _line.Port;
            // Not in a using, because Disturb may dispose this player and answer with another.
            var player = new MatchPlayer(_game, new(found, GameMode.Friendly, -1), random);
            // Trouble passes after a while, and more comes when the match has gone on a little.
            var (untilTrouble, mending) = (random.Next(10), long.MaxValue);
            while (player.End == null)
            {
                // With 4 drawn, the fifth state brings the first trouble. The next one comes up to
                // 30 states later, counted from the player that Disturb answers, who starts at
                // none after a comeback.
                if (player.States.Count > untilTrouble)
                {
                    player = Disturb(player, random);
                    (untilTrouble, mending) = (player.States.Count + random.Next(30), Environment.TickCount64 + random.Next(800));
                }
                // Counts real milliseconds, so trouble passes even if no state arrives meanwhile.
                if (Environment.TickCount64 > mending)
                {
                    _line.Mend();
                    mending = long.MaxValue;
                }
                Go(player);
            }
            // Trouble that is still on must not reach into the next match.
            _line.Mend();
            Compare(player);
            player.Dispose();
            Leave(i + 1);
        }
        Assert.Empty(_errors);
    }

    void Go(MatchPlayer player)
    {
        // Thirty seconds without news count as a standstill, and the end of the game's log goes
        // into the message.
        if (player.LastNews.Elapsed > TimeSpan.FromSeconds(30))
            throw new TimeoutException($"Nothing happens any more in this match. Log:\n{string.Join('\n', _game.Log.All.TakeLast(100))}");
        player.Play();
        _game.Step();
        // The server needs the machine too.
        Thread.Sleep(1);
    }

    /// <summary>Something happens to the line, the server or the game. Answers the player, who may have had to come back.</summary>
    MatchPlayer Disturb(MatchPlayer player, Random random)
    {
        // Ends the trouble before, so that troubles do not pile up.
        _line!.Mend();
        // The counter is not reset between matches: the eighth trouble is a comeback again, and a
        // later match goes on where the last one stopped.
        switch (_troubles++ % 7)
        {
            // First, so that even a short match has it.
            case 0:
                player.Dispose();
                return ComeBack(random);
            case 1:
                _line.Cut();
                break;
            case 2:
                // Unlike the plain cut above, the line stays down until it is mended.
                _line.IsDown = true;
                _line.Cut();
                break;
            case 3:
                _line.IsSilent = true;
                break;
            case 4:
                _line.Delay = TimeSpan.FromMilliseconds(random.Next(30));
                break;
            case 5:
                (_line.Delay, _line.Bytes) = (TimeSpan.FromMilliseconds(1), random.Next(50, 500));
                break;
            case 6:
                // The new backend opens the same folder, so it finds the match that was running.
                StopBackend();
                StartBackend();
                break;
        }
        return player;
    }

    /// <summary>The game is killed, with what lies on the disk at this moment, and started again.</summary>
    MatchPlayer ComeBack(Random random)
    {
        var before = _folder[$"client{_starts}"];
        // Without this record the new game would have no match to return to.
        _game.StepUntil(() => File.Exists(Path.Join(before, "matchSave")), "The record of the match");
        _line!.Cut();
        // StartGame raises the number before it uses it. With the first game running, client1 is
        // copied to client2, and client2 is what the new game opens.
        var after = Directory.CreateDirectory(_folder[$"client{_starts + 1}"]).FullName;
        foreach (var file in Directory.GetFiles(before))
            if (Path.GetExtension(file) is not (".new" or ".lock"))
                File.Copy(file, Path.Join(after, Path.GetFileName(file)));
        // Comes after the copy, so that whatever the game writes as it closes is missing from the
        // new folder, as it would be after a kill.
        _game.Dispose();
        StartGame();
        // The player takes the match screen's place. That would join too, and the states would begin again for whoever came first.
        _game.Runtime.Scenes.FindAll<SceneNavigator>().Single().Enabled = false;
        MatchStartOptions? options = null;
        string? place = null;
        // Listens before the reconnect is asked for, or the navigation could be missed. The
        // options it carries are what the new player joins with.
        _game.Get<INavigationService>().OnLocationChanged += (url, parameters) =>
            (place, options) = (url.AbsolutePath, parameters?.GetParam<MatchStartOptions>("matchStartOptions"));
        _game.Get<IMatchReconnectService>().ReconnectToMatch();
        _game.StepUntil(() => place != null);
        Assert.Equal("/match", place);
        return new MatchPlayer(_game, options!, random);
    }

    void Begin(TimeProvider time)
    {
        _time = time;
        StartBackend();
        StartGame();
        _finder = new MatchFinder(_backend.GrpcPort);
    }

    void StartBackend() => _backend = TestGame.StartBackend(_folder["backend"], options => options with
    {
        MatchPauses = _backendClock != null, Time = _backendClock ?? _time, Log = _backendLog,
    });

    /// <summary>
    /// Disposed on the thread pool, because blocking here on a continuation that needs this thread
    /// would never end.
    /// </summary>
    void StopBackend() => Task.Run(async () => await _backend.DisposeAsync()).Wait();

    void StartGame()
    {
        _game = new TestGame(_folder[$"client{++_starts}"], _time);
        // The saved data, with the record of a match after a comeback, is loaded before anything
        // else is asked of the game.
        _game.First(_game.Get<ILocalGameDataService>().Load());
        _game.Get<IErrorService>().ReportedError.Subscribe(error => _errors.Add($"{error}"));
    }

    KeptMatch Kept(MatchPlayer player) =>
        Task.Run(() => _backend.Services.GetRequiredService<MatchTable>().Load(player.MatchId)).Result;

    /// <summary>Every state has to say what the server's document said after the same batch.</summary>
    /// <param name="isWhole">Otherwise the player has also seen what was lost.</param>
    void Compare(MatchPlayer player, bool isWhole = true)
    {
        var batches = Kept(player).Batches;
        // Throws if two states have the same index, so a state that was delivered twice fails as
        // well.
        var states = player.States.ToDictionary(state => state.UpdateIndex);
        Assert.True(isWhole ? batches.Count == states.Count : batches.Count < states.Count);
        DocumentObject? document = null;
        foreach (var batch in batches.Select(StateChanged.Parser.ParseFrom))
        {
            // A batch holds only changes, so each is applied to the document the ones before have
            // built, beginning with none. The state is then looked up by the batch's version, and
            // a missing one throws.
            document = DocumentChanges.Apply(document, batch);
            AssertHolds(ToJson(document), JToken.FromObject(states[batch.Version], MatchJson.Serialiser));
        }
    }

    /// <summary>Whatever the server has said is in the client's state; that may have defaults for what was left unsaid.</summary>
    static void AssertHolds(JToken said, JToken? held)
    {
        // Goes through what the server said only, so members that the client has in addition are
        // not looked at. Names and values are compared without regard to case. Lists of different
        // length fall through to the comparison of texts and fail there. Null from the server
        // agrees with false, 0 or nothing in the client, but not with true.
        if (said is JObject record)
            foreach (var member in record.Properties())
                AssertHolds(member.Value, (held as JObject)?.GetValue(member.Name, StringComparison.OrdinalIgnoreCase));
        else if (said is JArray list && held is JArray kept && list.Count == kept.Count)
            foreach (var (element, same) in list.Zip(kept))
                AssertHolds(element, same);
        else if (said.Type != JTokenType.Null || held is JValue { Value: true })
            Assert.True(
                $"{said}".Equals($"{held}", StringComparison.OrdinalIgnoreCase), $"{said.Path} is {said}, but the client has {held}.");
    }

    /// <summary>
    /// Numbers in the document are doubles. They become whole numbers so that 3.0 reads as 3, like
    /// the client's integers, when the texts are compared.
    /// </summary>
    static JToken ToJson(object? value) => value switch
    {
        DocumentObject record =>
            new JObject(Enumerable.Range(0, record.Count).Select(i => new JProperty(record[i].Name, ToJson(record[i].Value)))),
        object?[] list => new JArray(list.Select(ToJson)),
        double number => new JValue((long)number),
        _ => new JValue(value),
    };

    /// <summary>The match counts once.</summary>
    void Leave(int played)
    {
        _game.Get<IMatchService>().MatchCompleted();
        // Waits for at least this many and then asks for exactly as many: if the second match were
        // counted twice, the wait would end at 3 and the comparison with 2 would fail.
        _game.StepUntil(() => _finder.MatchesPlayed >= played, "The result");
        Assert.Equal(played, _finder.MatchesPlayed);
    }
}

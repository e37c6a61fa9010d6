/*
 * Starts a whole backend for most tests and lets clients find, join, play and leave matches over
 * the wire; a few build a RunningMatch or a MatchTable by hand. Find searches for a match, Join
 * only makes a MatchClient from what was found, and the client's own Join then opens the stream.
 * The backend's clock stands still unless a test advances it, so whatever waits for time needs one
 * of the Pass methods or a loop around Advance. Results are written down after the client has seen
 * the end, which is why Until asks the store again and again.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Academy.V1;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>Matches as clients play them: found, joined, played, left, and over.</summary>
public sealed class MatchServerTests
{
    /// <summary>
    /// Plays one friendly to the end and gives up one cup match, and looks each time at what the
    /// player's state says afterwards.
    /// </summary>
    [Fact]
    public async Task A_match_against_the_computer_is_found_played_and_written_down()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var match = await Play(backend, player, GameMode.Friendly);
        await match.Join();
        await match.Play();
        await Until(backend, player, state => state.MatchesPlayed == 1);
        await match.Leave();
        // Once the token is given back the server ends the stream, and Next says so with false.
        Assert.False(await match.Next());

        // The cup opens only after a number of matches, more than this player has.
        await Allow(backend, player);
        var before = (await State(backend, player)).Competition;
        using var cup = await Play(backend, player, GameMode.Competitive);
        await cup.Join();
        // Giving up is possible only once the document says so.
        await cup.Until(() => cup.Document?["canSurrender"] is true);
        await cup.Act(new() { Fields = { ["type"] = Value.ForString("concede") } });
        // Reads on to the final document. Should it still answer the last request, the refusal as
        // match_over is passed over.
        await cup.Play();
        await Until(backend, player, state => state.Competition.Energy == before.Energy - 1);
        var standing = (await State(backend, player)).Competition;
        // Giving up counts as a defeat by the full goal limit, so the goal difference is minus
        // that number. The rival's record below mirrors it.
        Assert.Equal(new CupRecord(0, 0, 1, -MatchRules.GoalLimit), standing.Record);
        Assert.Equal(new CupRecord(1, 0, 0, MatchRules.GoalLimit), Assert.Single(standing.RivalRecords).Value);
    }

    [Fact]
    public async Task One_energy_opens_one_cup_match()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        await Allow(backend, player);
        await backend.Change(player, state => state with { Competition = state.Competition with { Energy = 1 } });
        // One that he never came to has cost nothing.
        await Find(player, GameMode.Competitive);
        // With a single energy this second search succeeds only because the first match, which
        // nobody joined, took none.
        using var match = await Play(backend, player, GameMode.Competitive);
        await match.Join();
        await match.Until(() => match.Document?["canSurrender"] is true);
        // While a cup match is running, that is the reason given. Lack of energy becomes the
        // reason only after it has ended.
        Assert.Equal("cup_match_running", await Refusal());
        await match.Act(new() { Fields = { ["type"] = Value.ForString("concede") } });
        await match.Play();
        await Until(backend, player, state => state.Competition.Energy == 0);
        Assert.Equal("not_enough_energy", await Refusal());

        async Task<string> Refusal() =>
            (await Assert.ThrowsAsync<RpcException>(() => Find(player, GameMode.Competitive))).Status.Detail;
    }

    /// <summary>
    /// Plays the first lesson twice: the first time it can't be given up and brings experience, the
    /// second time it can and brings none.
    /// </summary>
    [Fact]
    public async Task A_lesson_opens_the_next_one_and_pays_once()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using (var lesson = await Learn(backend, player))
        {
            await lesson.Until(() => lesson.Request is not null);
            Assert.Equal((0, false), (lesson.Team, lesson.Document!["canSurrender"]));
            await lesson.Play();
            // SetEquals asks for just this one stage, so a second one marked by mistake would
            // never match.
            await Until(backend, player, state => state.AcademyStagesDone.SetEquals([Academy.Stages[0]]));
        }
        var xp = (await State(backend, player)).Pass.Xp;
        // If the first time had paid nothing, the comparison at the end would hold without proving
        // anything.
        Assert.NotEqual(0, xp);

        // Whoever knows it can leave it.
        using var again = await Learn(backend, player);
        await again.Until(() => again.Request is not null);
        Assert.Equal(true, again.Document!["canSurrender"]);
        await again.Play();
        // Experience that stays the same can't be waited for. The test therefore asks the running
        // match whether its result was reported, and compares only then.
        var matches = backend.Running.Services.GetRequiredService<RunningMatches>();
        var match = (await matches.Find(again.Token))!.Value.Match;
        Assert.True(SpinWait.SpinUntil(() => match.IsReported, TimeSpan.FromSeconds(20)));
        Assert.Equal(xp, (await State(backend, player)).Pass.Xp);
    }

    /// <summary>
    /// Plays three steps of a lesson and starts the backend again. If the stored lesson version is
    /// missing, the lesson has to show its first stage once more; otherwise it has to be further
    /// on.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_restarted_backend_shows_a_lesson_as_new_and_begins_it_anew_when_its_script_has_changed(bool hasChanged)
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var lesson = await Learn(backend, player);
        await lesson.Until(() => lesson.Request is not null);
        var first = StageOf(lesson);
        await lesson.Play(answers: 3);
        var seen = lesson.Version;
        // The function runs while the backend is down, so nothing else has the file open.
        await backend.StartAgain(() =>
        {
            if (hasChanged)
                Change(backend, "update matches set state = cast(json_remove(cast(state as text), '$.LessonVersion') as blob)");
        });

        // More may have been seen than a power cut has left, so the player waits for something later.
        await lesson.Join();
        // A restarted backend leaves out more than a hundred numbers, so a version that high can't
        // come from before the restart.
        await lesson.Until(() => lesson.Version > seen + 100 && lesson.Request is not null);
        // Equal stages are expected only when the script has changed: true means begun anew, false
        // means gone on.
        Assert.Equal(hasChanged, Equals(first, StageOf(lesson)));
        await lesson.Play();
        await Until(backend, player, state => state.AcademyStagesDone.SetEquals([Academy.Stages[0]]));

        static object? StageOf(MatchClient lesson) => ((DocumentObject)lesson.Document!["ftue"]!)["stage"];
    }

    /// <summary>
    /// The academy is asked for a stage instead of a deck. Unlike Play, this also opens the stream.
    /// </summary>
    static async Task<MatchClient> Learn(TestBackend backend, TestClient player)
    {
        using var call = new AcademyModeService.AcademyModeServiceClient(player.Calls).FindMatch();
        await call.RequestStream.WriteAsync(new() { FtueId = Academy.Stages[0] });
        var lesson = Join(backend, (await Outcome(call.ResponseStream)).MatchFound);
        await lesson.Join();
        return lesson;
    }

    [Fact]
    public async Task Two_people_who_search_at_the_same_time_play_each_other()
    {
        await using var backend = await TestBackend.Start();
        using var one = await backend.NewPlayer();
        using var two = await backend.NewPlayer();
        // Not awaited, because the search can't end before the second player comes or the clock
        // moves.
        var searching = Find(one, GameMode.Friendly);
        using var lonely = await backend.NewPlayer();
        var elsewhere = Find(lonely, GameMode.Training);
        // The search for a training ends while the first one still waits, so the two modes are not
        // brought together.
        await elsewhere;
        var found = await Task.WhenAll(searching, Find(two, GameMode.Friendly));
        Assert.Equal(found[0].Match.Id, found[1].Match.Id);
        // One has to be 0 and the other 1, and among these numbers only that gives the sum 1.
        Assert.Equal(1, found[0].Match.PlayerIndex + found[1].Match.PlayerIndex);

        using var first = Join(backend, found[0]);
        using var second = Join(backend, found[1]);
        // Both have to play at the same time, as each waits for the other's moves. The loop below
        // moves the clock on for their pauses.
        var playing = Task.WhenAll(
            Task.Run(async () => { await first.Join(); await first.Play(); }),
            Task.Run(async () => { await second.Join(); await second.Play(); }));
        while (!playing.IsCompleted)
        {
            backend.Time.Advance(TimeSpan.FromSeconds(0.5));
            await Task.WhenAny(playing, Task.Delay(1, TestContext.Current.CancellationToken));
        }
        // The loop ends on failure too; only this lets the exception out.
        await playing;
        // Both have followed the same match through their own streams and must have arrived at the
        // same document.
        Assert.True(DocumentObject.AreEqual(first.Document, second.Document));
        await Until(backend, one, state => state.MatchesPlayed == 1);
        await Until(backend, two, state => state.MatchesPlayed == 1);
    }

    /// <summary>
    /// How long a search waits for a person: 0.8 seconds if nobody else is connected, or if the
    /// other one is busy in a match, but 5 if somebody is there who might still search.
    /// </summary>
    [Theory]
    [InlineData(false, false, 0.8)]
    [InlineData(true, false, 5)]
    [InlineData(true, true, 0.8)]
    public async Task Nobody_waits_for_people_who_cannot_be_there(bool isSomebodyThere, bool isPlaying, double seconds)
    {
        await using var backend = await TestBackend.Start();
        using var player = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        var streams = new List<IDisposable>();
        foreach (var client in isSomebodyThere ? [player, other] : new[] { player })
        {
            var watching = client.Watch();
            streams.Add(watching);
            // After the first message the backend is sure to know of the client; without it the
            // search could begin too early and find nobody there.
            await watching.Next();
        }
        using var match = isPlaying ? await Play(backend, other, GameMode.Training) : null;
        if (match is not null)
        {
            await match.Join();
            // The first document shows that the other has really come to his match, and so counts
            // as playing.
            await match.Next();
        }

        var found = Search(backend, player, GameMode.Friendly);
        // The limit is tested from both sides. For 5 seconds the search must still be open after
        // 4.9 and end after the remaining 0.1.
        backend.Time.Advance(TimeSpan.FromSeconds(seconds - 0.1));
        Assert.False(found.IsCompleted);
        backend.Time.Advance(TimeSpan.FromSeconds(0.1));
        await found.WaitAsync(TimeSpan.FromSeconds(20), TestContext.Current.CancellationToken);
        streams.ForEach(stream => stream.Dispose());
    }

    /// <summary>
    /// The newcomer is in league 5. League 4 meets him at once. League 1 meets him two seconds
    /// after the first search began, even if the second search began after one second; at four
    /// seconds the wait is long over and they meet immediately.
    /// </summary>
    [Theory]
    [InlineData(4, 0, 0)]
    [InlineData(1, 0, 2)]
    [InlineData(1, 1, 2)]
    [InlineData(1, 4, 4)]
    public async Task In_the_cup_distant_leagues_meet_once_somebody_has_searched_for_two_seconds(int league, int searchesAt, int meetsAt)
    {
        await using var backend = await TestBackend.Start();
        using var newcomer = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        using IDisposable one = await Come(newcomer, 5), two = await Come(other, league);
        var first = Search(backend, newcomer, GameMode.Competitive);
        backend.Time.Advance(TimeSpan.FromSeconds(searchesAt));
        var second = Search(backend, other, GameMode.Competitive);
        // If they meet at once, no time may be needed at all. In the third case the clock goes on
        // by 2 - 1 - 0.1 = 0.9 seconds without a match, and then by the last 0.1.
        if (meetsAt > searchesAt)
        {
            backend.Time.Advance(TimeSpan.FromSeconds(meetsAt - searchesAt - 0.1));
            Assert.False(first.IsCompleted || second.IsCompleted);
            backend.Time.Advance(TimeSpan.FromSeconds(0.1));
        }
        var found = await Task.WhenAll(first, second).WaitAsync(TimeSpan.FromSeconds(20), TestContext.Current.CancellationToken);
        Assert.Equal(found[0].Match.Id, found[1].Match.Id);

        // Puts the player into the league and keeps a stream open for him, so that the backend
        // takes him for present. The caller disposes the stream.
        async Task<IDisposable> Come(TestClient player, int league)
        {
            await backend.Change(player, state => state with { Competition = state.Competition with { League = league } });
            var watching = player.Watch();
            await watching.Next();
            return watching;
        }
    }

    [Fact]
    public async Task Whoever_was_away_at_the_end_still_sees_it()
    {
        await using var backend = await TestBackend.Start();
        using var one = await backend.NewPlayer();
        using var two = await backend.NewPlayer();
        var found = await Task.WhenAll(Find(one, GameMode.Friendly), Find(two, GameMode.Friendly));
        using var loser = Join(backend, found[0]);
        // The winner's client is gone at the end of this block, after it has seen a document but
        // before the other gives up.
        using (var winner = Join(backend, found[1]))
        {
            var joining = Task.WhenAll(loser.Join(), winner.Join());
            await Pass(backend, Task.WhenAll(joining, loser.Until(CanSurrender), winner.Until(() => winner.Document is not null)));
        }
        await loser.Act(new() { Fields = { ["type"] = Value.ForString("concede") } });
        await loser.Until(() => loser.Document?["endState"] is not null);
        // The match counts for the absent one too, before he has seen how it ended.
        await Until(backend, two, state => state.MatchesPlayed == 1);
        await loser.Leave();

        // The same token as before, with a new client that begins without a document.
        using var late = Join(backend, found[1]);
        await Pass(backend, Task.Run(async () =>
        {
            await late.Join();
            await late.Until(() => late.Document?["endState"] is not null);
        }));
        Assert.Equal((double)late.Team, ((DocumentObject)late.Document!["endState"]!)["winningTeam"]);
        await late.Leave();
        // Both have given back their tokens by now, and so the match no longer exists for either.
        await Refused("match_not_found", StatusCode.NotFound, async () => { await late.Join(); await late.Next(); });

        bool CanSurrender() => loser.Document?["canSurrender"] is true;
    }

    /// <summary>
    /// The ways in which a match may fail to begin, all with the first player waiting and the
    /// second one missing.
    /// </summary>
    public enum Absence
    {
        /// <summary>
        /// The clock alone has to bring the waiting to an end.
        /// </summary>
        NeverComes,
        /// <summary>
        /// He gives back his token without having joined.
        /// </summary>
        Declines,

        /// <summary>Who has come first doesn't want to wait.</summary>
        IsNotWaitedFor,
    }

    [Theory]
    [InlineData(Absence.NeverComes)]
    [InlineData(Absence.Declines)]
    [InlineData(Absence.IsNotWaitedFor)]
    public async Task A_match_to_which_one_never_came_has_never_been(Absence absence)
    {
        await using var backend = await TestBackend.Start();
        using var one = await backend.NewPlayer();
        using var two = await backend.NewPlayer();
        var found = await Task.WhenAll(Find(one, GameMode.Friendly), Find(two, GameMode.Friendly));
        using var alone = Join(backend, found[0]);
        using var absent = Join(backend, found[1]);
        await alone.Join();
        // There is a first document before the opponent has come, though the setup isn't finished.
        Assert.True(await alone.Next());
        if (absence == Absence.Declines)
            await absent.Leave();
        else if (absence == Absence.IsNotWaitedFor)
            await alone.Act(new() { Fields = { ["type"] = Value.ForString("concede") } });

        // Whoever was let down hears that the opponent was absent, and the other that he missed
        // the kick-off. If the first one gives up waiting, the roles are exchanged.
        var (whoWaited, whoCameLate) = absence == Absence.IsNotWaitedFor
            ? ("kick_off_missed", "opponent_absent")
            : ("opponent_absent", "kick_off_missed");
        // The stream has to end with an error, so the loop reads until one is thrown. The clock
        // goes on meanwhile, which the case without any action needs.
        await Pass(backend, Refused(whoWaited, StatusCode.FailedPrecondition, async () => { while (await alone.Next()) { } }));
        Assert.Equal(false, alone.Document!["setupFinished"]);
        await Refused(whoCameLate, StatusCode.FailedPrecondition, async () => { await absent.Join(); await absent.Next(); });
        // Such a match counts for neither of them.
        Assert.Equal((0, 0), ((await State(backend, one)).MatchesPlayed, (await State(backend, two)).MatchesPlayed));
    }

    /// <summary>
    /// Of three matches the middle one is never joined. It goes when the third is found, while the
    /// first, which has begun, and the third itself stay.
    /// </summary>
    [Fact]
    public async Task A_match_to_which_nobody_came_goes_when_the_next_is_found()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var played = await PlayUntilAsked(backend, player);
        using var missed = await Play(backend, player, GameMode.Training);
        using var latest = await Play(backend, player, GameMode.Training);
        await Refused("match_not_found", StatusCode.NotFound, async () =>
        {
            await missed.Join();
            await missed.Next();
        });
        await latest.Join();
        Assert.True(await latest.Next());
        // Accepted only if the first match still runs and still waits for this very request.
        await played.Act(MatchClient.Yield(played.Request!));
    }

    /// <summary>
    /// Eleven matches are begun. The first one is lost to make room, and the second still takes an
    /// answer.
    /// </summary>
    [Fact]
    public async Task Of_many_matches_that_a_player_has_begun_he_loses_the_oldest()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var oldest = await PlayUntilAsked(backend, player);
        // Gives the matches different ages, so that it is clear which one is the oldest.
        backend.Time.Advance(TimeSpan.FromSeconds(1));
        using var second = await PlayUntilAsked(backend, player);
        backend.Time.Advance(TimeSpan.FromSeconds(1));
        for (var others = 0; others < 9; others++)
            (await PlayUntilAsked(backend, player)).Dispose();
        // Not the code of an unknown match: the player has begun this one and is told that it was
        // lost.
        await Refused("match_lost_meanwhile", StatusCode.NotFound, async () =>
        {
            await oldest.Join();
            await oldest.Next();
        });
        await second.Act(MatchClient.Yield(second.Request!));
    }

    /// <summary>
    /// A hundred searches run side by side and nobody joins. Each match found has to clear away
    /// those before it, even when they are found at the same moment, so that one is left in the
    /// table.
    /// </summary>
    [Fact]
    public async Task Whoever_looks_for_many_matches_at_once_and_comes_to_none_leaves_one()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => Task.Run(() => Search(backend, player, GameMode.Training))));
        Assert.Single(await backend.Running.Services.GetRequiredService<MatchTable>().Ids());
    }

    /// <summary>
    /// Fifty pairings one after another, either never joined or left after the first document. Both
    /// kinds have to be cleared away as new ones come.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Two_who_begin_one_match_after_another_leave_few(bool come)
    {
        await using var backend = await TestBackend.Start();
        using var one = await backend.NewPlayer();
        using var two = await backend.NewPlayer();
        for (var matches = 0; matches < 50; matches++)
        {
            var found = await Task.WhenAll(Find(one, GameMode.Friendly), Find(two, GameMode.Friendly));
            foreach (var side in come ? found : [])
            {
                using var match = Join(backend, side);
                await match.Join();
                await match.Next();
            }
        }
        // Anything near fifty would mean that nothing is cleared. The bound leaves room for
        // matches that are kept for a while.
        Assert.InRange((await backend.Running.Services.GetRequiredService<MatchTable>().Ids()).Count, 0, 40);
    }

    [Fact]
    public async Task Nobody_is_brought_together_with_a_player_who_is_gone()
    {
        await using var backend = await TestBackend.Start();
        using var gone = await backend.NewPlayer();
        using var player = await backend.NewPlayer();
        var left = Find(gone, GameMode.Friendly);
        // A fifth of a real second for the search to reach the matchmaker before the account goes.
        // WhenAny doesn't throw if the search has failed already.
        await Task.WhenAny(left, Task.Delay(200, TestContext.Current.CancellationToken));
        await gone.Auth.DeleteAccountAsync(new());
        var search = Find(player, GameMode.Friendly);
        await Pass(backend, search);
        // The deleted player's own search ends with an error instead of a match.
        await Assert.ThrowsAsync<RpcException>(() => left);
        using var match = Join(backend, await search);
        await match.Join();
        // Only a match that really begins asks for a move; against the player who is gone it would
        // wait for his coming.
        await Pass(backend, match.Until(() => match.Request is not null));
    }

    /// <summary>
    /// Moves the clock on in small steps until the task is done, with a short real pause in each so
    /// that the backend can react. The task is awaited at the end, so its exception isn't lost.
    /// </summary>
    static async Task Pass(TestBackend backend, Task doing)
    {
        while (!doing.IsCompleted)
        {
            backend.Time.Advance(TimeSpan.FromSeconds(0.1));
            await Task.WhenAny(doing, Task.Delay(2, TestContext.Current.CancellationToken));
        }
        await doing;
    }

    /// <summary>
    /// Pauses are on and the player is in league 1, where the computer thinks furthest ahead. Ten
    /// accepted answers need an opponent who moves in between.
    /// </summary>
    [Fact]
    public async Task An_opponent_who_thinks_answers()
    {
        await using var backend = await TestBackend.Start();
        using var player = await backend.NewPlayer();
        await Allow(backend, player);
        await backend.Change(player, state => state with { Competition = state.Competition with { League = 1 } });
        var playing = Task.Run(async () =>
        {
            using var match = await Play(backend, player, GameMode.Competitive);
            await match.Join();
            await match.Play(answers: 10);
            return match.Document!;
        });
        while (!playing.IsCompleted)
        {
            backend.Time.Advance(TimeSpan.FromSeconds(0.5));
            await Task.WhenAny(playing, Task.Delay(1, TestContext.Current.CancellationToken));
        }
        // The turn has moved on from 0, so the match has really been played.
        Assert.True((double)(await playing)["turnNumber"]! > 0);
    }

    [Fact]
    public async Task A_restarted_backend_goes_on_with_the_match()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        // The same client is used through all the restarts. Its token has to stay good, and it
        // remembers which requests it has answered.
        using var match = await Play(backend, player, GameMode.Training);
        // A match that an older version has left behind is in nobody's way.
        using (var database = await Database.Open(Path.Join(backend.Folder, "matches.db"), _ => { }))
            await database.Do(matches => matches.Execute("insert into matches (id, record, state) values ('', @0, @0)", "{}"u8.ToArray()));
        // Each round plays six answers and starts the backend again. Before the second restart the
        // file is put back into the older layout, which the backend then has to read.
        for (var restart = 0; restart < 3; restart++)
        {
            await match.Join();
            await match.Play(answers: 6);
            await backend.StartAgain(restart == 1 ? () => StoreAsBefore(backend) : null);
            // Batches sent before the stop may still arrive, so the client reads on until the
            // stream breaks.
            var lost = await Assert.ThrowsAsync<RpcException>(async () => { while (await match.Next()) { } });
            Assert.Equal(StatusCode.Unavailable, lost.StatusCode);
        }
        await match.Join();
        await match.Play();
        await Until(backend, player, state => state.Pass.Xp > 0);
    }

    /// <summary>The older layout, with a match's record beside its state.</summary>
    static void StoreAsBefore(TestBackend backend) =>
        Change(backend, "update matches set record = (select record from records where match = id); drop table records");

    /// <summary>
    /// Runs a command on the file of the matches while the backend is down. Without pooling the
    /// file is closed as soon as the connection is disposed, so nothing holds it when the backend
    /// starts.
    /// </summary>
    static void Change(TestBackend backend, string matches)
    {
        using var file = new SqliteConnection($"Data Source={Path.Join(backend.Folder, "matches.db")};Pooling=False");
        file.Open();
        using var change = new SqliteCommand(matches, file);
        change.ExecuteNonQuery();
    }

    [Fact]
    public async Task Time_that_the_machine_has_slept_through_costs_nobody_his_turn()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var match = await PlayUntilAsked(backend, player);
        var before = DeadlineOf(match);
        // First the clock leaps forward by 90 seconds, then back by an hour. The deadline has to
        // move along each time: by 90 seconds, and after the second leap by 90 - 3600 = -3510 in
        // all.
        foreach (var jump in new[] { 90, -3600 })
        {
            // The timer goes off when the machine wakes, or the player is still thinking then.
            backend.Jump(TimeSpan.FromSeconds(jump));
            before += jump;
            // Deadlines are whole seconds, so one second of rounding is allowed.
            await match.Until(() => match.Request is not null && Math.Abs(DeadlineOf(match) - before) <= 1);
        }
        Assert.Equal(0.0, StrikesOf(match));
    }

    [Fact]
    public async Task Time_in_which_nothing_could_be_saved_costs_nobody_his_turn_and_is_logged_once()
    {
        // A concurrent queue, because the backend may log from several threads at once.
        ConcurrentQueue<string> log = [];
        await using var backend = await TestBackend.Start(matchPauses: false, new LineLog(log.Enqueue));
        using var player = await backend.NewPlayer();
        using var match = await PlayUntilAsked(backend, player);
        // The action is kept to be sent again at the very end, and what was left of his time is
        // kept for comparison.
        var (action, deadline, left) = (MatchClient.Yield(match.Request!), DeadlineOf(match), Left());
        // While this lives nothing can be written in the folder.
        using (new FullDisk(backend.Folder))
        {
            await Refused("internal_error", StatusCode.Internal, () => match.Act(action));
            // Far longer than the time for an answer, so the player would have been booked if this
            // time had counted.
            await Pass(backend, TimeSpan.FromMinutes(10));
            // With the ten minutes before it this makes 600 + 3600 = 4200 seconds, and the
            // deadline has to move by at least as much.
            backend.Jump(TimeSpan.FromHours(1));
            // Whatever the clock has begun by now comes before this, and so finds no room either.
            await Refused("internal_error", StatusCode.Internal, () => match.Act(action));
        }
        // The next try may be planned only now, and the clock has to go on until it comes.
        await Pass(backend, match.Until(() => match.Request is not null && DeadlineOf(match) >= deadline + 4200));
        // The machine slept while nothing could be saved, but that time was lost only once.
        Assert.InRange(Left(), 0, left);
        Assert.Equal(0.0, StrikesOf(match));
        // He has been asked again meanwhile, but that makes his answer no other.
        await match.Act(action);
        // Just two lines, one when saving first failed and one when it worked again, however many
        // tries there were between.
        Assert.Collection(log.Where(line => line.StartsWith("Backend: Match ", StringComparison.Ordinal)),
            line => Assert.Contains("can't go on", line, StringComparison.Ordinal),
            line => Assert.EndsWith("goes on", line, StringComparison.Ordinal));

        // The seconds until the deadline by the backend's clock, which leaps along with the
        // machine's.
        double Left() => DeadlineOf(match) - backend.Now.ToUnixTimeSeconds();
    }

    /// <summary>
    /// Two matches run and only one can't be saved. The lost time has to be made up for in that
    /// one, while the other goes on and books its silent player.
    /// </summary>
    [Fact]
    public async Task A_match_that_cannot_be_saved_stops_no_clock_but_its_own()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var one = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        using var stuck = await PlayUntilAsked(backend, one);
        using var going = await PlayUntilAsked(backend, other);
        var deadline = DeadlineOf(stuck);
        // The match's id is needed to make writing fail for this match alone.
        var (match, _) = (await backend.Running.Services.GetRequiredService<RunningMatches>().Find(stuck.Token))!.Value;
        using (new FullDisk(backend.Folder, match.Record.Id))
        {
            await Refused("internal_error", StatusCode.Internal, () => stuck.Act(MatchClient.Yield(stuck.Request!)));
            await Pass(backend, TimeSpan.FromMinutes(10));
            await Refused("internal_error", StatusCode.Internal, () => stuck.Act(MatchClient.Yield(stuck.Request!)));
        }
        // The ten minutes in which it couldn't be saved are 600 seconds, and they are added to the
        // deadline.
        await Pass(backend, stuck.Until(() => stuck.Request is not null && DeadlineOf(stuck) >= deadline + 600));
        Assert.Equal(0.0, StrikesOf(stuck));
        await Pass(backend, going.Until(() => going.Document?["endState"] is not null));
        // Nobody answered here, and so the strikes have run up to the limit. That shows that this
        // clock was never stopped.
        Assert.Equal((double)MatchRules.StrikeLimit, StrikesOf(going));
    }

    /// <summary>
    /// The player loses his connection for ten minutes. If nobody else is connected either, the
    /// time isn't counted; if somebody else is, he alone was away and loses by his strikes.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Time_in_which_nobody_gets_through_costs_nobody_his_turn(bool isSomebodyElseThere)
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        // Without using, because both clients have to go in the middle of the test.
        var player = await backend.NewPlayer();
        var match = await PlayUntilAsked(backend, player);
        using var other = await backend.NewPlayer();
        using var watching = other.Watch();
        await watching.Next();
        if (!isSomebodyElseThere)
            watching.Dispose();
        match.Dispose();
        player.Dispose();
        var lost = backend.Running.Services.GetRequiredService<LostTime>();
        // The backend notices only after a moment that the last stream is closed. If the clock
        // went on before that, the time would still count.
        Assert.True(isSomebodyElseThere || SpinWait.SpinUntil(() => lost.IsSilent, TimeSpan.FromSeconds(20)));
        await Pass(backend, TimeSpan.FromMinutes(10));

        // A new client for the same place in the match, as the old connection is gone.
        using var later = new MatchClient(backend.Running.GrpcPort, match.Token, match.Team);
        await later.Join();
        if (isSomebodyElseThere)
        {
            await Pass(backend, later.Until(() => later.Document?["endState"] is not null));
            Assert.Equal((double)MatchRules.StrikeLimit, StrikesOf(later));
            return;
        }
        await Pass(backend, TimeSpan.FromSeconds(10));
        // The request has to be open with a deadline that is still to come, although far more time
        // has passed than an answer may take.
        await later.Until(() => later.Request is not null && DeadlineOf(later) > backend.Now.ToUnixTimeSeconds());
        Assert.Equal(0.0, StrikesOf(later));
    }

    /// <summary>
    /// In Unix seconds. It needs a request for this player and fails without one.
    /// </summary>
    static double DeadlineOf(MatchClient match) => (double)match.Request!["deadline"]!;

    /// <summary>
    /// The booked strikes of the client's own team, as the last document shows them.
    /// </summary>
    static double StrikesOf(MatchClient match) => (double)((DocumentObject)((object?[])match.Document!["teams"]!)[match.Team]!)["strikes"]!;

    /// <summary>Lets the clock go on, but not while the backend writes down what was due.</summary>
    static async Task Pass(TestBackend backend, TimeSpan time)
    {
        // Ten minutes make 120 steps of five seconds. The table is asked for its ids after each
        // step and the answer is awaited; without that the clock could run far ahead of what is
        // being written.
        for (var end = backend.Now + time; backend.Now < end; await backend.Running.Services.GetRequiredService<MatchTable>().Ids())
            backend.Time.Advance(TimeSpan.FromSeconds(5));
    }

    /// <summary>
    /// Damages the files of a match table again and again, as a power cut would. What was stored
    /// may be lost, but new matches have to be stored and read each time.
    /// </summary>
    [Fact]
    public async Task After_a_power_cut_there_are_new_matches()
    {
        using var folder = new TemporaryFolder();
        string[] parts = ["matches.db", "matches.db-wal"];
        var record = new MatchRecord("match", TestMatch.Random(1, away: 0), [new("player", "token"), new(null, null)]);
        var state = MatchRules.Begin(record.Setup).State;
        // More than two blocks of 4096 bytes, so that a single batch can be damaged in part.
        var batch = new byte[9000];
        byte[][] before;
        using (var table = new MatchTable(folder[parts[0]]))
        {
            for (var number = 0; number < 20; number++)
                await table.Add(record with { Id = $"{number}" }, state, [batch, batch]);
            // Read while the table is still open, because SQLite takes the log over into the main
            // file and removes it when the last connection closes.
            before = [.. parts.Select(part => File.ReadAllBytes(folder[part]))];
        }
        var random = new Random(1);
        for (var cut = 0; cut < 60; cut++)
        {
            foreach (var (part, whole) in parts.Zip(before))
            {
                // The disk has written some blocks and not others, and the log has usually been taken over.
                var bytes = cut % 3 == 0 ? [] : whole.ToArray();
                // The main file is read as the last round left it, so damage adds up. The log
                // comes from the copy, or is empty in each third round.
                if (part == parts[0])
                    bytes = File.ReadAllBytes(folder[part]);
                // Each whole block has a chance of one in twelve to be filled with zeros. A
                // shorter rest at the end stays as it is.
                for (var block = 0; block + 4096 <= bytes.Length; block += 4096)
                    if (random.Next(12) == 0)
                        bytes.AsSpan(block, 4096).Clear();
                File.WriteAllBytes(folder[part], bytes);
            }
            using var table = new MatchTable(folder[parts[0]]);
            // The first match after the cut has to go in without an error, though it isn't looked
            // for later.
            await table.Add(record with { Id = $"cut {cut}" }, state, [batch]);
            // In each second round the file is overwritten while the table has it open, so the
            // table must cope with that as well as with damage found on opening.
            if (cut % 2 == 0)
                File.WriteAllBytes(folder[parts[0]], new byte[100_000]);
            await table.Add(record with { Id = $"again {cut}" }, state, [batch]);
            Assert.Contains($"again {cut}", await table.Ids());
            // Being listed isn't enough: the match must also be readable.
            await table.Load($"again {cut}");
        }
    }

    [Fact]
    public async Task What_cannot_be_read_at_the_start_is_read_later()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var match = await PlayUntilAsked(backend, player);
        var file = Path.Join(backend.Folder, "matches.db");
        // While the backend is down a directory takes the file's place, so the database can't be
        // opened at the start.
        await backend.StartAgain(() =>
        {
            File.Move(file, file + ".away");
            Directory.CreateDirectory(file);
        });
        // The backend runs all the same, but can't give the player his match yet.
        await Assert.ThrowsAsync<RpcException>(async () =>
        {
            await match.Join();
            await match.Next();
        });
        // The file comes back while the backend is running. No restart follows, so it has to try
        // again by itself.
        Directory.Delete(file);
        File.Move(file + ".away", file);
        await match.Join();
        await match.Play();
    }

    [Fact]
    public async Task Nobody_acts_for_another_or_twice()
    {
        await using var backend = await TestBackend.Start(matchPauses: false);
        using var player = await backend.NewPlayer();
        using var match = await PlayUntilAsked(backend, player);
        var illegal = MatchClient.Yield(match.Request!);
        illegal.Fields["actionType"] = Value.ForString("passBall");
        // A pass without a target is malformed. With a target that isn't offered, as below, it can
        // be read but breaks the rules, and gets another code.
        await Refused("invalid_action", StatusCode.InvalidArgument, () => match.Act(illegal));
        illegal.Fields["target"] = Value.ForNumber(19);
        await Refused("illegal_action", StatusCode.FailedPrecondition, () => match.Act(illegal));

        var action = MatchClient.Yield(match.Request!);
        // The two refusals have not used up the request, so a proper answer to it is still
        // accepted.
        await match.Act(action);
        // The same answer a second time names a request that is over.
        await Refused("stale_input", StatusCode.FailedPrecondition, () => match.Act(action));

        using var stranger = new MatchClient(backend.Running.GrpcPort, "guess", 0);
        await Refused("match_not_found", StatusCode.NotFound, async () => { await stranger.Join(); await stranger.Next(); });
        // Giving back an unknown token raises no error.
        await stranger.Leave();

        // Whoever joins anew takes the place of his own older stream.
        using var later = new MatchClient(backend.Running.GrpcPort, match.Token, match.Team);
        await later.Join();
        // The older stream is ended with a code of its own, so that a client can tell this from a
        // lost connection.
        await Refused("match_joined_elsewhere", StatusCode.Aborted, async () => { while (await match.Next()) { } });
        await later.Play();
    }

    /// <summary>
    /// Runs one match without a backend and never answers. The player has to lose, and the result,
    /// whose first report fails, has to be reported by a later try.
    /// </summary>
    [Fact]
    public async Task Whoever_never_answers_loses_and_the_result_is_not_lost()
    {
        using var folder = new TemporaryFolder();
        using (var table = new MatchTable(folder["matches.db"]))
        {
            var time = new HastyTime();
            var record = new MatchRecord(
                "match", TestMatch.Random(1, away: 0), [new("player", "token"), new(null, null)]);
            await table.Add(record, MatchRules.Begin(record.Setup).State, []);
            var reports = 0;
            var lost = new LostTime(time, new TimeJumps(time));
            lost.Begin();
            // The last argument takes the report. It throws the first time, as a full disk would,
            // and succeeds after that.
            using var match = new RunningMatch(
                new(record, MatchRules.Begin(record.Setup).State, []), table, time, lost, true, NullLogger.Instance,
                _ => ++reports == 1 ? throw new IOException("The disk is full.") : Task.CompletedTask);
            using var leaving = new CancellationTokenSource();
            var watching = match.Watch(0, _ => Task.CompletedTask, leaving.Token);
            // A result alone isn't enough to stop: the failed first report must have been tried as
            // well.
            for (var start = Stopwatch.GetTimestamp(); match.State.Result is null || reports == 0;)
            {
                Assert.True(Stopwatch.GetElapsedTime(start) < TimeSpan.FromMinutes(1), "The match does not end.");
                // Nothing happens before his time is over, and then it counts in which part of a second.
                var left = match.State.Request?.Deadline - time.GetUtcNow().ToUnixTimeSeconds();
                // Leaps to one second before the deadline and then goes on by halves. With 20
                // seconds left that is a leap of 19; without a request left is null, the
                // comparison is false and half a second passes.
                time.Advance(TimeSpan.FromSeconds(left > 1 ? left.Value - 1 : 0.5));
                await Task.Delay(1);
            }
            // Too many missed answers count as giving up, so team 1 wins.
            Assert.Equal(new Result(1, Conceded: true), match.State.Result);
            // The first report threw, so the match must not take itself for reported, or the
            // result would be lost.
            Assert.False(match.IsReported);
            await match.Report();
            Assert.True(match.IsReported);
            await leaving.CancelAsync();
            // The watcher stays until it is cancelled, even after the end, and so finishes with
            // that exception.
            await Assert.ThrowsAnyAsync<OperationCanceledException>(() => watching);
        }
    }

    /// <summary>
    /// Loads one match that waits for an answer and one that is over, an hour late and with a full
    /// disk. Once there is room, the first has to ask again with the full time and the second has
    /// to report its result once.
    /// </summary>
    [Fact]
    public async Task What_a_new_start_cannot_write_down_is_made_up_for_once_there_is_room()
    {
        using var folder = new TemporaryFolder();
        using (var table = new MatchTable(folder["matches.db"]))
        {
            var time = new FakeTimeProvider(JumpingClock.Midweek);
            var setup = TestMatch.Random(1);
            var asked = MatchRules.KickOff(MatchRules.Begin(setup).State, Now()).State;
            // Giving up answers no request, so there is no id to name.
            var over = MatchRules.Act(asked, 0, null, new Concede(), Now()).State;
            // Long past the deadline, as after a backend that was down for an hour.
            time.Advance(TimeSpan.FromHours(1));
            var lost = new LostTime(time, new TimeJumps(time));
            var reports = 0;
            using var played = await Load("played", asked);
            using var ended = await Load("ended", over);
            using (new FullDisk(folder.Path))
            {
                // Resuming the running match has to write, and so fails. The one that is over can
                // be resumed without an error.
                await Assert.ThrowsAsync<SqliteException>(played.Resume);
                await ended.Resume();
                time.Advance(TimeSpan.FromMinutes(10));
            }
            // From here on lost time is watched, and the matches get another chance as the clock
            // goes on.
            lost.Begin();
            var before = Now();
            await Until(() => played.State != asked);
            // The state is read before the time. The other way round, the match could move on in
            // between and its deadline lie beyond the upper bound.
            var (state, after) = (played.State, Now());
            Assert.All(state.Teams, team => Assert.Equal(0, team.Strikes));
            // The full time for an answer, counted from some moment between the two readings of
            // the clock.
            Assert.InRange(state.Request!.Deadline!.Value, before + MatchRules.AnswerSeconds, after + MatchRules.AnswerSeconds);
            await Until(() => ended.IsReported);
            Assert.Equal(1, reports);

            long Now() => time.GetUtcNow().ToUnixTimeSeconds();

            // The match is put into the table before it is made, as one is that a backend finds at
            // its start. Its callback only counts the reports.
            async Task<RunningMatch> Load(string id, MatchState state)
            {
                var record = new MatchRecord(id, setup, [new("one", id + " one"), new("other", id + " other")]);
                await table.Add(record, state, []);
                return new(new(record, state, []), table, time, lost, true, NullLogger.Instance, _ =>
                {
                    reports++;
                    return Task.CompletedTask;
                });
            }

            // Each round lets one second pass on the clock and about a millisecond in reality,
            // with twenty real seconds as the limit.
            async Task Until(Func<bool> isReached)
            {
                for (var start = Stopwatch.GetTimestamp(); !isReached(); await Task.Delay(1))
                {
                    Assert.True(Stopwatch.GetElapsedTime(start) < TimeSpan.FromSeconds(20), "It never came.");
                    time.Advance(TimeSpan.FromSeconds(1));
                }
            }
        }
    }

    /// <summary>Like real timers, these go off a little before the clock gets there.</summary>
    sealed class HastyTime() : FakeTimeProvider(JumpingClock.Midweek.AddMilliseconds(499.5))
    {
        /// <summary>
        /// The first due time is passed on unchanged; only later calls of Change are made hasty.
        /// </summary>
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            new HastyTimer(base.CreateTimer(callback, state, dueTime, period));

        sealed class HastyTimer(ITimer timer) : ITimer
        {
            /// <summary>
            /// A wait of 20 seconds ends after 19.999. Waits of up to a second keep their length,
            /// and so does the infinite one, which is negative.
            /// </summary>
            public bool Change(TimeSpan dueTime, TimeSpan period) =>
                timer.Change(dueTime > TimeSpan.FromSeconds(1) ? dueTime - TimeSpan.FromMilliseconds(1) : dueTime, period);

            public void Dispose() => timer.Dispose();

            public ValueTask DisposeAsync() => timer.DisposeAsync();
        }
    }

    /// <summary>
    /// Expects a refusal with this code and status. The code is in the trailers, together with a
    /// GUID for the single failure, which has to be readable too.
    /// </summary>
    static async Task Refused(string code, StatusCode status, Func<Task> call)
    {
        var failure = await Assert.ThrowsAsync<RpcException>(call);
        Assert.Equal((code, status), (failure.Trailers.GetValue("zqv-error-code"), failure.StatusCode));
        Assert.True(Guid.TryParse(failure.Trailers.GetValue("zqv-error-instance"), out _));
    }

    /// <summary>
    /// Reads the player's state from the store, past the connection. It fails if there is no such
    /// player or no state.
    /// </summary>
    static async Task<PlayerState> State(TestBackend backend, TestClient player) =>
        (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(player.Id))!.State!;

    /// <summary>
    /// Sets the number of matches directly, as playing them all would take long.
    /// </summary>
    static Task Allow(TestBackend backend, TestClient player) =>
        backend.Change(player, state => state with { MatchesPlayed = Leagues.MatchesBeforeOpening });

    /// <summary>
    /// Asks up to two thousand times with five milliseconds between, so it gives up after ten real
    /// seconds or a little more. It doesn't move the backend's clock.
    /// </summary>
    static async Task Until(TestBackend backend, TestClient player, Func<PlayerState, bool> isReached)
    {
        for (var i = 0; !isReached(await State(backend, player)); i++)
        {
            Assert.True(i < 2000, "It never came.");
            await Task.Delay(5);
        }
    }

    /// <summary>
    /// The client it returns has not joined yet, which some tests need: to the server the player
    /// has not come.
    /// </summary>
    static async Task<MatchClient> Play(TestBackend backend, TestClient player, GameMode mode) => Join(backend, await Find(player, mode));

    /// <summary>Against the computer, as far as the player's first move.</summary>
    static async Task<MatchClient> PlayUntilAsked(TestBackend backend, TestClient player)
    {
        var match = await Play(backend, player, GameMode.Training);
        await match.Join();
        await match.Until(() => match.Request is not null);
        return match;
    }

    /// <summary>
    /// Makes the client but opens no stream. The match has to be on the same server, or the client
    /// would be sent elsewhere.
    /// </summary>
    static MatchClient Join(TestBackend backend, FindMatchResponse.Types.MatchFound found)
    {
        Assert.Equal(backend.Running.GrpcPort, found.Server.GrpcPort);
        return new(found.Server.GrpcPort, found.Match.JoinToken, found.Match.PlayerIndex);
    }

    /// <summary>Without a call on the way, so that it has begun when this returns.</summary>
    static Task<FindMatchResponse.Types.MatchFound> Search(TestBackend backend, TestClient player, GameMode mode)
    {
        var services = backend.Running.Services;
        // Blocks on purpose. With an await here the method could return before the matchmaker has
        // begun, and a test that then advances the clock would measure the wrong time.
        var searcher = services.GetRequiredService<PlayerStore>().Find(player.Id).Result!;
        var deck = searcher.State!.Decks[0];
        return services.GetRequiredService<Matchmaker>().Find(new(mode, searcher, deck.CardIds, deck.Season, ""), CancellationToken.None);
    }

    /// <summary>
    /// Searches as a client does. It takes the first deck from the player's stream, asks the
    /// service of the mode and waits for the outcome. The stream stays open until the search is
    /// over, so the player counts as present.
    /// </summary>
    static async Task<FindMatchResponse.Types.MatchFound> Find(TestClient player, GameMode mode)
    {
        using var watching = player.Watch();
        var (season, decks) = (await watching.Next(message => message.Decks is not null)).Decks.SeasonDecks.First();
        // Modes other than training and friendly go to the cup. Lessons take another way, through
        // Learn.
        using var call = mode switch
        {
            GameMode.Training => new TrainingModeService.TrainingModeServiceClient(player.Calls).FindMatch(),
            GameMode.Friendly => new FriendlyModeService.FriendlyModeServiceClient(player.Calls).FindMatch(),
            _ => new CompetitiveModeService.CompetitiveModeServiceClient(player.Calls).FindMatch(),
        };
        await call.RequestStream.WriteAsync(new() { DeckId = decks.Decks.Keys.First(), Season = season });
        return (await Outcome(call.ResponseStream)).MatchFound;
    }

    /// <summary>Only the last message of a search counts.</summary>
    static async Task<FindMatchResponse> Outcome(IAsyncStreamReader<FindMatchResponse> responses)
    {
        // Stays null if the stream ends without a message. The caller then fails when it asks for
        // the match.
        FindMatchResponse? last = null;
        await foreach (var response in responses.ReadAllAsync())
            last = response;
        return last!;
    }
}

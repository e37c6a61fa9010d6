using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Match;

/// <summary>All matches that are played at the moment, found by the tokens of those who play them.</summary>
sealed class RunningMatches : IDisposable
{
    static readonly TimeSpan KeptAfterLastCall = TimeSpan.FromMinutes(30);

    /// <summary>More than anybody plays at a time, on all his devices together.</summary>
    const int MostOfPlayer = 10;

    /// <summary>So many matches to which a player never came can still tell whoever was to meet him there.</summary>
    const int MostMissed = 30;

    readonly ConcurrentDictionary<string, (RunningMatch Match, int Team)> _seats = [];
    readonly MatchTable _table;
    readonly TimeProvider _time;
    readonly TimeJumps _jumps;
    readonly LostTime _lost;
    readonly LocalBackendOptions _options;
    readonly PlayerStore _players;
    readonly MatchResults _results;
    readonly ILogger<RunningMatches> _log;
    readonly Lock _resuming = new();
    readonly Turns _starting = new();
    readonly ITimer _sweeping;
    Task _resumed;
    volatile bool _isDisposed;

    public RunningMatches(
        MatchTable table, TimeProvider time, TimeJumps jumps, LostTime lost, LocalBackendOptions options, PlayerStore players,
        MatchResults results, ILogger<RunningMatches> log)
    {
        (_table, _time, _jumps, _lost, _options, _players, _results, _log) = (table, time, jumps, lost, options, players, results, log);
        _resumed = Resume();
        _ = FollowJumps();
        _sweeping = time.CreateTimer(_ => _ = Sweep(), null, KeptAfterLastCall / 6, KeptAfterLastCall / 6);
    }

    /// <summary>The match that a token belongs to, and the team that it plays.</summary>
    public async Task<(RunningMatch Match, int Team)?> Find(string token)
    {
        await Resumed();
        return _seats.TryGetValue(HashOf(token), out var seat) ? seat : null;
    }

    public bool IsPlaying(string playerId) => SeatsOf(playerId).Any(seat => seat.Match.IsPlayedBy(seat.Team));

    /// <summary>
    /// Refuses whoever has no energy for another match of the cup. One that still runs has used its own, although that is taken at its end.
    /// </summary>
    public void CheckEnergy(PlayerState player)
    {
        if (player.Competition.Energy < 1)
            throw new Refusal(ErrorCodes.NoEnergy);
        var running = SeatsOf(player.Id).Count(seat => seat.Match.Record is var record
            && record.Setup.Mode == GameMode.Competitive && player.Competition.IsOfWeek(record.Setup.BegunAt)
            && !seat.Match.IsCalledOff && !seat.Match.Awaits(player.Id)
            && !seat.Match.IsReported && !MatchResults.HasCounted(player, record.Id));
        if (running >= player.Competition.Energy)
            throw new Refusal(ErrorCodes.CupMatchRunning);
    }

    /// <summary>How a match has ended for the player of this token, who never came back to see it; null when nobody knows.</summary>
    public Task<MatchOutcome?> EndOf(string token) => _table.EndOf(HashOf(token));

    /// <summary>Deals the cards of a new match. It waits for its first player.</summary>
    public async Task<(string Id, string[] Tokens)> Start(MatchSetup setup, IReadOnlyList<string?> playerIds)
    {
        // Or a new match could be taken for one of those that were running before.
        await Resumed();
        // Of a player's searches at once each has to find what the one before has begun, and no two may count on his last energy.
        using var turn = await _starting.Next();
        foreach (var playerId in playerIds.OfType<string>())
        {
            await GiveUpAwaited(playerId);
            await GiveUpForgotten(playerId);
        }
        var id = Guid.NewGuid().ToString("N")[..12];
        string[] tokens = [NewToken(), NewToken()];
        var record = new MatchRecord(id, setup,
            [.. playerIds.Select((player, team) => player is null ? new Seat(null, null) : new Seat(player, HashOf(tokens[team])))]);
        if (setup.Mode == GameMode.Competitive)
            foreach (var playerId in playerIds.OfType<string>())
                if ((await _players.Find(playerId))?.State is { } player)
                    CheckEnergy(PlayerClock.Advance(player, _time.GetUtcNow()));
        var begun = MatchRules.Begin(setup);
        var batches = new Broadcast([]).Prepare(begun.Documents).Written;
        await _table.Add(record, begun.State, batches);
        Add(new KeptMatch(record, begun.State, batches));
        return (id, tokens);
    }

    /// <summary>A player has seen the end, or doesn't want to play. Once all have, nothing is kept of the match.</summary>
    public async Task Leave(string token)
    {
        if (await Find(token) is not var (match, team))
            return;
        await match.Leave(team);
        // The last one may go while the result is still being written down.
        await match.Report();
        if (match is { IsDone: true, IsCalledOff: false })
            await Remove(match);
    }

    public void Dispose()
    {
        _isDisposed = true;
        _sweeping.Dispose();
        foreach (var (match, _) in _seats.Values)
            match.Dispose();
    }

    /// <summary>
    /// Whoever looks for another match won't come to those that were found for him before, and each takes its room for half an hour.
    /// </summary>
    async Task GiveUpAwaited(string playerId)
    {
        var awaited = SeatsOf(playerId).Where(seat => seat.Match.Awaits(playerId)).ToList();
        var withPeople = awaited.Where(seat => seat.Match.Record.Seats[1 - seat.Team].PlayerId is not null).TakeLast(MostMissed).ToList();
        foreach (var (match, team) in withPeople)
            await match.Leave(team);
        foreach (var (match, _) in awaited.Except(withPeople))
            await Remove(match);
    }

    /// <summary>
    /// Whoever begins one match after another loses those that he has been away from longest: each takes its room until long after its end.
    /// </summary>
    async Task GiveUpForgotten(string playerId)
    {
        var begun = SeatsOf(playerId).Where(seat => !seat.Match.IsCalledOff).ToList();
        foreach (var (match, team) in begun.SkipLast(MostOfPlayer - 1))
        {
            await match.Act(team, null, new Concede());
            await match.Report();
            if (!IsOwed(match))
                await Forget(match);
        }
    }

    /// <summary>The one that nobody has called for longest comes first.</summary>
    IEnumerable<(RunningMatch Match, int Team)> SeatsOf(string playerId) => _seats.Values
        .Where(seat => seat.Match.Record.Seats[seat.Team].PlayerId == playerId).OrderByDescending(seat => seat.Match.SinceLastCall);

    RunningMatch Add(KeptMatch kept)
    {
        var match = new RunningMatch(kept, _table, _time, _lost, _options.MatchPauses, _log, Report);
        for (var team = 0; team < 2; team++)
            if (kept.Record.Seats[team].TokenHash is { } hash)
                _seats[hash] = (match, team);
        return match;
    }

    /// <summary>What has failed once is tried again: there may be room on the disk by now, or a new file in place of a damaged one.</summary>
    Task Resumed()
    {
        lock (_resuming)
            return _resumed = _resumed.IsFaulted ? Resume() : _resumed;
    }

    async Task Resume()
    {
        foreach (var id in await _table.Ids())
        {
            try
            {
                await (await Load()).Resume();
            }
            catch (Exception failure) when (!_isDisposed)
            {
                _log.LogError(failure, "Match {Match} can't be resumed", id);
            }

            async Task<RunningMatch> Load()
            {
                try
                {
                    return Add(await _table.Load(id));
                }
                catch (Exception failure) when (failure is not SqliteException)
                {
                    // An older version has written it, or a power cut has come between.
                    await _table.Remove(id);
                    throw;
                }
            }
        }
    }

    async Task FollowJumps()
    {
        for (var jump = _jumps.Next; !_isDisposed;)
        {
            await jump;
            // Before the matches are looked at, since time may jump again meanwhile.
            jump = _jumps.Next;
            foreach (var match in _seats.Values.Select(seat => seat.Match).Distinct().ToList())
                await match.Postpone();
        }
    }

    async Task Sweep()
    {
        try
        {
            foreach (var match in _seats.Values.Select(seat => seat.Match).Distinct().ToList())
            {
                // While somebody's time runs, a match ends by itself, and only then its players can be told how.
                var isPlayed = match.State is { Result: null, Period: not null } && match.Record.Setup.Mode != GameMode.Academy;
                if (!match.IsDone && (match.SinceLastCall <= KeptAfterLastCall || match.IsWatched || IsOwed(match) || isPlayed))
                    continue;
                await Forget(match);
            }
        }
        catch (Exception failure)
        {
            _log.LogError(failure, "Old matches could not be removed");
        }
    }

    /// <summary>A result that could not be written down yet is never thrown away.</summary>
    static bool IsOwed(RunningMatch match) => match.State.Result is not null && !match.IsReported;

    /// <summary>Nothing but how it ended is kept.</summary>
    async Task Forget(RunningMatch match)
    {
        if (match.State.Result is not null)
            await _table.KeepEnds(EndsOf(match));
        await Remove(match);
    }

    IEnumerable<(string TokenHash, MatchOutcome Outcome)> EndsOf(RunningMatch match) =>
        from team in Enumerable.Range(0, 2)
        let hash = match.Record.Seats[team].TokenHash
        where hash is not null
        select (hash, MatchReport.For(match.Record, match.State, team).Outcome);

    async Task Remove(RunningMatch match)
    {
        foreach (var seat in match.Record.Seats)
            if (seat.TokenHash is { } hash)
                _seats.TryRemove(hash, out _);
        match.Dispose();
        await _table.Remove(match.Record.Id);
    }

    /// <summary>Tells the players' accounts how the match ended. Each hears of it once, however often this is tried.</summary>
    async Task Report(RunningMatch match)
    {
        for (var team = 0; team < 2; team++)
            if (match.Record.Seats[team].PlayerId is { } id && await _players.Find(id) is { } player)
                await _results.Report(player, MatchReport.For(match.Record, match.State, team));
    }

    static string NewToken() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));

    static string HashOf(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));
}

using Games.Corvane.Stonegate.V2;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Match;

/// <summary>
/// One match while it is played. Whatever happens to it, by players, computer or clock, happens one after another, is kept
/// on the disk and then goes to everybody who watches.
/// </summary>
sealed class RunningMatch : IDisposable
{
    static readonly TimeSpan UntilKickOff = TimeSpan.FromSeconds(2);

    /// <summary>How long whoever has come first waits for his opponent. Games give up after half a minute by themselves.</summary>
    static readonly TimeSpan UntilCalledOff = TimeSpan.FromSeconds(25);

    /// <summary>However many matches are played, the computer takes up one core at most.</summary>
    static readonly Turns Thinking = new();

    /// <summary>Clocks differ: nobody loses a move that his own clock still allowed.</summary>
    static readonly TimeSpan Grace = TimeSpan.FromSeconds(2);

    /// <summary>After something has failed.</summary>
    static readonly TimeSpan UntilNextTry = TimeSpan.FromSeconds(5);

    readonly Turns _turns = new();
    readonly MatchTable _table;
    readonly TimeProvider _time;
    readonly LostTime _lost;
    readonly ILogger _log;
    readonly Func<RunningMatch, Task> _report;

    /// <summary>The computer always is.</summary>
    readonly bool[] _isHere;

    readonly bool[] _hasSeenEnd;

    /// <summary>For whose absence the match was called off.</summary>
    readonly bool[] _isMissing = new bool[2];

    readonly bool _pauses;
    readonly ITimer _timer;

    /// <summary>Ends a player's open stream.</summary>
    readonly TaskCompletionSource?[] _watchers = new TaskCompletionSource?[2];

    readonly Broadcast _broadcast;

    /// <summary>When the time of whoever is to answer began to run.</summary>
    ClockReading _asked;

    /// <summary>The accounts know it. They don't remember for ever what they were told, so they are told no more.</summary>
    bool _isTold;

    /// <summary>It could not go on when it was last tried.</summary>
    bool _isStuck;

    long _lastCall;
    volatile bool _isStopped, _isCalledOff;

    public RunningMatch(
        KeptMatch kept, MatchTable table, TimeProvider time, LostTime lost, bool pauses, ILogger log, Func<RunningMatch, Task> report)
    {
        (_table, _time, _lost, _pauses, _log, _report) = (table, time, lost, pauses, log, report);
        _asked = lost.Now;
        Record = kept.Record;
        State = kept.State;
        _broadcast = new(kept.Batches);
        IsReported = kept.IsReported;
        _isHere = [.. Record.Seats.Select(seat => seat.PlayerId is null)];
        _hasSeenEnd = [.. _isHere];
        _lastCall = time.GetTimestamp();
        _timer = time.CreateTimer(_ => _ = Try(Tick), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public MatchRecord Record { get; }
    public MatchState State { get; private set; }

    /// <summary>For how long no player has called. The date would count a night in which the machine slept.</summary>
    public TimeSpan SinceLastCall => _time.GetElapsedTime(_lastCall);

    /// <summary>Everybody who had to know has been told how the match ended.</summary>
    public bool IsReported { get; private set; }

    /// <summary>Everybody has seen the end, or there never was a match.</summary>
    public bool IsDone => IsCalledOff || (IsReported && !_hasSeenEnd.Contains(false));

    /// <summary>Whoever is still on his way has to hear of it.</summary>
    public bool IsCalledOff => _isCalledOff;

    /// <summary>
    /// Goes on after a restart. A player who was to answer gets his whole time again, since nobody could reach the match.
    /// </summary>
    public async Task Resume()
    {
        _broadcast.BeginAnew();
        if (State.Result is not null)
            await Report();
        else if (State.IsOutdated)
            await Change(MatchRules.BeginAnew);
        else if (State.Request is { } request && !IsComputer(request.Team))
        {
            // On a full disk he is asked later, and all the time since the question is lost until then.
            if (request.Deadline is { } deadline)
                _asked = ClockReading.AllLostSince(DateTimeOffset.FromUnixTimeSeconds(deadline - MatchRules.AnswerSeconds));
            await Change((state, now) => MatchRules.AskAgain(state, now));
        }
        else if (State.Request is not null)
            Plan();
    }

    /// <summary>After the date has jumped: nobody could use the time that the machine has slept, so it doesn't count.</summary>
    public Task Postpone() => Try(() => Change(AskLater));

    public async Task<Verdict> Act(int team, string? requestId, MatchAction action)
    {
        _lastCall = _time.GetTimestamp();
        // Nobody loses to somebody who never came.
        if (action is Concede && await CallOff(team))
            return Verdict.Accepted;
        return await Change((state, now) => MatchRules.Act(state, team, requestId, action, now));
    }

    /// <summary>
    /// Sends all batches from the first on and then each new one, until the player leaves. Joining again ends the stream that
    /// the player had before.
    /// </summary>
    public async Task Watch(int team, Func<StateChanged, Task> send, CancellationToken closed)
    {
        var watcher = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Interlocked.Exchange(ref _watchers[team], watcher)?.TrySetException(
            new Refusal(ErrorCodes.MatchJoinedElsewhere, Grpc.Core.StatusCode.Aborted));
        try
        {
            _lastCall = _time.GetTimestamp();
            await Arrive(team);
            await _broadcast.Follow(send, watcher.Task, closed);
        }
        finally
        {
            Interlocked.CompareExchange(ref _watchers[team], null, watcher);
        }
    }

    /// <summary>A player has seen the end. Before the kick-off that means that he doesn't want to play.</summary>
    public async Task Leave(int team)
    {
        Interlocked.Exchange(ref _watchers[team], null)?.TrySetResult();
        _hasSeenEnd[team] |= State.Result is not null;
        if (!_isHere[team])
            await CallOff(team);
    }

    /// <summary>It was found for this player, who hasn't come to it, and it has not begun.</summary>
    public bool Awaits(string playerId) => State is { Period: null, Result: null }
        && Record.Seats.Select((seat, team) => seat.PlayerId == playerId && !_isHere[team]).Contains(true);

    public bool IsWatched => Array.Exists(_watchers, watcher => watcher is not null);

    /// <summary>He sits before it, and it goes on.</summary>
    public bool IsPlayedBy(int team) => State.Result is null && _watchers[team] is not null;

    public void Dispose()
    {
        _isStopped = true;
        _timer.Dispose();
    }

    /// <summary>The last player to come sets the match going.</summary>
    async Task Arrive(int team)
    {
        using (await _turns.Next())
            if (!_isHere[team])
            {
                _isHere[team] = true;
                Plan();
            }
        if (_isCalledOff)
            throw CalledOff(team);
    }

    /// <summary>A match to which somebody never came has never been. Whoever waits for him is told.</summary>
    /// <param name="leaver">Who doesn't want to wait any longer, or to play at all.</param>
    /// <returns>False when everybody has come.</returns>
    async Task<bool> CallOff(int? leaver = null)
    {
        using (await _turns.Next())
            if (!_isCalledOff && State is { Period: null, Result: null } && _isHere.Contains(false))
            {
                for (var team = 0; team < 2; team++)
                    _isMissing[team] = leaver is null ? !_isHere[team] : team == leaver;
                _isStopped = _isCalledOff = true;
            }
        if (_isCalledOff)
            for (var team = 0; team < 2; team++)
                _watchers[team]?.TrySetException(CalledOff(team));
        return _isCalledOff;
    }

    Refusal CalledOff(int team) => new(_isMissing[team] ? ErrorCodes.KickOffMissed : ErrorCodes.OpponentAbsent);

    async Task<Verdict> Change(Func<MatchState, long, MatchChange> change)
    {
        using var turn = await _turns.Next();
        if (_isStopped)
            return Verdict.MatchOver;
        // Deadlines count from here, and the machine may fall asleep before they are on the disk.
        var now = _lost.Now;
        var changed = change(State, now.Date.ToUnixTimeSeconds());
        if (changed.Verdict != Verdict.Accepted)
            return changed.Verdict;
        var added = _broadcast.Prepare(changed.Documents);
        try
        {
            await _table.Save(Record.Id, changed.State, added.First, added.Written);
        }
        catch
        {
            // Nobody's move counts until one can be saved. What was lost before still is.
            _asked = ClockReading.AllLostSince(now.Date - now.LostSince(_asked));
            // Whoever couldn't make his move tries again sooner than that, and so comes before the clock.
            TryAgain();
            throw;
        }
        (State, _asked) = (changed.State, now);
        GoOn();
        Plan();
        _broadcast.Show(added);
        _ = Report();
        return Verdict.Accepted;
    }

    /// <summary>What happens next without a player's doing, and when; nothing while the match waits for one, or is over.</summary>
    (TimeSpan Wait, Func<Task> Happen)? Next() => State switch
    {
        { Result: not null } => null,
        { Request: null } when _isHere.Contains(false) => _isHere.Contains(true) ? (UntilCalledOff, () => CallOff()) : null,
        { SetupFinished: false } state => (TimeSpan.Zero, () => ChangeFrom(state, (_, _) => MatchRules.FinishSetup(state))),
        { Request: null } state => (_pauses ? UntilKickOff : TimeSpan.Zero, () => ChangeFrom(state, MatchRules.KickOff)),
        // The client shows its moves at a pace that can be followed, and faster to whoever presses.
        { Request: { } question } state when IsComputer(question.Team) => (TimeSpan.Zero, () => PlayComputer(state, question)),
        { Request.Deadline: { } deadline } state =>
            (DateTimeOffset.FromUnixTimeSeconds(deadline) + Grace - _time.GetUtcNow(), () => EndTime(state, deadline)),
        _ => null,
    };

    void Plan()
    {
        var wait = Next() is (var planned, _) ? Math.Max(0, planned.TotalMilliseconds) : Timeout.Infinite;
        _timer.Change(TimeSpan.FromMilliseconds(wait), Timeout.InfiniteTimeSpan);
    }

    void TryAgain() => _timer.Change(UntilNextTry, Timeout.InfiniteTimeSpan);

    /// <summary>Tells of a trouble once, however often the next try meets it, and of its end.</summary>
    void TryAgain(Exception failure)
    {
        // While this is written down the next try may fail as well.
        if (!Interlocked.Exchange(ref _isStuck, true))
            _log.LogError(failure, "Match {Match} can't go on; it is tried again until it can", Record.Id);
        TryAgain();
    }

    void GoOn()
    {
        // As loud as the trouble, for whoever has read of that.
        if (Interlocked.Exchange(ref _isStuck, false))
            _log.LogError("Match {Match} goes on", Record.Id);
    }

    bool IsComputer(int team) => Record.Setup.Teams[team].Computer is not null;

    Task Tick() => Next()?.Happen() ?? Report();

    /// <summary>Whoever has come before has changed the state, and with it what happens next.</summary>
    Task ChangeFrom(MatchState expected, Func<MatchState, long, MatchChange> change) =>
        Change((state, now) => state == expected ? change(state, now) : new(state, [], Verdict.StaleInput));

    async Task PlayComputer(MatchState state, Request question)
    {
        var move = await Think(state);
        await ChangeFrom(state, (_, now) => MatchRules.Act(state, question.Team, question.Id, move, now));
    }

    /// <summary>The time of whoever is to answer runs out, unless he has lost some of it.</summary>
    async Task EndTime(MatchState state, long deadline)
    {
        if (_lost.IsSilent)
            TryAgain();
        else
            await ChangeFrom(state, (_, now) =>
                AskLater(state, now) is { Verdict: Verdict.Accepted } later ? later
                : now >= deadline + Grace.TotalSeconds ? MatchRules.TimeOut(state, now)
                : TooEarly(state));
    }

    /// <summary>For what no player waits for: the clock comes back to it until it has succeeded.</summary>
    async Task Try(Func<Task> work)
    {
        var before = State;
        try
        {
            await work();
        }
        catch (Exception failure)
        {
            // A player's move may have been saved meanwhile, and then the match goes on already.
            if (!_isStopped && State == before)
                TryAgain(failure);
        }
    }

    static async Task<MatchAction> Think(MatchState match)
    {
        using var turn = await Thinking.Next();
        return await Task.Run(() => ComputerPlayer.Choose(match));
    }

    /// <summary>Gives a player back what he has lost since he was asked.</summary>
    MatchChange AskLater(MatchState state, long now)
    {
        var lost = _lost.Now.LostSince(_asked);
        return state.Request?.Deadline is { } deadline && lost.Duration() > TimeJumps.Smallest
            ? MatchRules.AskAgain(state, now, deadline + (long)lost.TotalSeconds)
            : new(state, [], Verdict.StaleInput);
    }

    /// <summary>The timer went off a little before the clock got there.</summary>
    MatchChange TooEarly(MatchState state)
    {
        Plan();
        return new(state, [], Verdict.StaleInput);
    }

    /// <summary>Writes the result down for those who played, once the match is over.</summary>
    public Task Report() => State.Result is null || IsReported ? Task.CompletedTask : Try(async () =>
    {
        if (!_isTold)
            await _report(this);
        _isTold = true;
        await _table.MarkReported(Record.Id);
        IsReported = true;
        GoOn();
    });
}

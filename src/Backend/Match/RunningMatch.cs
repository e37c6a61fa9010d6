using Games.Corvane.Stonegate.V2;
using Google.Protobuf;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Match;

/// <summary>
/// One match while it is played. Whatever happens to it, by players, computer or clock, happens one after another, is kept
/// on the disk and then goes to everybody who watches, as one growing list of batches.
/// </summary>
sealed class RunningMatch : IDisposable
{
    static readonly TimeSpan UntilKickOff = TimeSpan.FromSeconds(2);
    static readonly TimeSpan ComputerThinks = TimeSpan.FromSeconds(0.8);

    /// <summary>Clocks differ: nobody loses a move that his own clock still allowed.</summary>
    static readonly TimeSpan Grace = TimeSpan.FromSeconds(2);

    readonly SemaphoreSlim turn = new(1);
    readonly MatchTable table;
    readonly TimeProvider time;
    readonly ILogger log;
    readonly Func<RunningMatch, Task> report;
    readonly bool pauses;
    readonly ITimer timer;
    readonly Watcher?[] watchers = new Watcher?[2];
    volatile byte[][] batches;
    volatile Latest latest = new(0, []);
    TaskCompletionSource more = NewSignal();
    DocumentObject? shown;
    bool isJoined;
    volatile bool isStopped;

    public RunningMatch(KeptMatch kept, MatchTable table, TimeProvider time, bool pauses, ILogger log, Func<RunningMatch, Task> report)
    {
        (this.table, this.time, this.pauses, this.log, this.report) = (table, time, pauses, log, report);
        Record = kept.Record;
        State = kept.State;
        batches = [.. kept.Batches];
        foreach (var batch in batches)
            shown = DocumentChanges.Apply(shown, StateChanged.Parser.ParseFrom(batch));
        IsReported = kept.IsReported;
        LastCall = time.GetUtcNow();
        timer = time.CreateTimer(_ => _ = Tick(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public MatchRecord Record { get; }
    public MatchState State { get; private set; }
    public DateTimeOffset LastCall { get; private set; }

    /// <summary>Everybody who had to know has been told how the match ended.</summary>
    public bool IsReported { get; private set; }

    /// <summary>Goes on after a restart. A player who was to answer gets his whole time again, since nobody could reach the match.</summary>
    public async Task Resume()
    {
        if (State.Result is not null)
            await Report();
        else if (State.Request?.Deadline is not null)
            await Change(MatchRules.AskAgain);
        else if (State.Request is not null)
            Plan();
    }

    public async Task<Verdict> Act(int team, string? requestId, MatchAction action)
    {
        LastCall = time.GetUtcNow();
        return await Change((state, now) => MatchRules.Act(state, team, requestId, action, now));
    }

    /// <summary>
    /// Sends all batches from the first on and then each new one, until the player leaves. Joining again ends the stream that
    /// the player had before.
    /// </summary>
    public async Task Watch(int team, Func<StateChanged, Task> send, CancellationToken closed)
    {
        var watcher = new Watcher();
        Interlocked.Exchange(ref watchers[team], watcher)?.End(new Refusal(ErrorCodes.MatchJoinedElsewhere, Grpc.Core.StatusCode.Aborted));
        try
        {
            // The client listens a moment after its call has been accepted; what comes before that is lost to it.
            if (pauses)
                await Task.Delay(TimeSpan.FromSeconds(0.5), time, closed);
            LastCall = time.GetUtcNow();
            await Begin();
            for (var next = 0; !watcher.Ended.IsCompleted;)
            {
                var signal = Volatile.Read(ref more).Task;
                var all = batches;
                for (; next < all.Length; next++)
                    await send(latest.Find(next) ?? StateChanged.Parser.ParseFrom(all[next]));
                await Task.WhenAny(signal, watcher.Ended).WaitAsync(closed);
            }
            await watcher.Ended;
        }
        finally
        {
            Interlocked.CompareExchange(ref watchers[team], null, watcher);
        }
    }

    public void Leave(int team) => Interlocked.Exchange(ref watchers[team], null)?.End();

    public bool IsWatched => Array.Exists(watchers, watcher => watcher is not null);

    public void Dispose()
    {
        isStopped = true;
        timer.Dispose();
    }

    /// <summary>The first player to come sets the match going.</summary>
    async Task Begin()
    {
        await turn.WaitAsync();
        if (!isJoined)
        {
            isJoined = true;
            Plan();
        }
        turn.Release();
    }

    async Task<Verdict> Change(Func<MatchState, long, MatchChange> change)
    {
        await turn.WaitAsync();
        try
        {
            if (isStopped)
                return Verdict.MatchOver;
            var changed = change(State, time.GetUtcNow().ToUnixTimeSeconds());
            if (changed.Verdict != Verdict.Accepted)
                return changed.Verdict;
            var added = Batches(shown, changed.Documents, batches.Length);
            var written = added.ConvertAll(batch => batch.ToByteArray());
            await table.Save(Record.Id, changed.State, batches.Length, written);
            State = changed.State;
            shown = changed.Documents[^1];
            latest = new(batches.Length, added);
            batches = [.. batches, .. written];
            Interlocked.Exchange(ref more, NewSignal()).SetResult();
            Plan();
            _ = Report();
            return Verdict.Accepted;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>The changes from document to document. Each is tried before it is sent; a client could never mend a wrong one.</summary>
    public static List<StateChanged> Batches(DocumentObject? shown, IEnumerable<DocumentObject> documents, int version)
    {
        var batches = new List<StateChanged>();
        foreach (var document in documents)
        {
            var batch = DocumentChanges.Between(shown, document, version);
            if (batch.Deltas.Count == 0)
                continue;
            if (!DocumentObject.AreEqual(DocumentChanges.Apply(shown, batch), document))
                batch = DocumentChanges.Between(null, document, version);
            batches.Add(batch);
            version++;
            shown = document;
        }
        return batches;
    }

    /// <summary>Sets the clock for whatever happens next without a player's doing.</summary>
    void Plan()
    {
        TimeSpan? wait = State switch
        {
            { Result: not null } => null,
            { Request: null } => isJoined ? Pause(UntilKickOff) : null,
            { Request: { } request } when IsComputer(request.Team) => Pause(ComputerThinks),
            { Request.Deadline: { } deadline } => DateTimeOffset.FromUnixTimeSeconds(deadline) + Grace - time.GetUtcNow(),
            _ => null,
        };
        timer.Change(wait < TimeSpan.Zero ? TimeSpan.Zero : wait ?? Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    TimeSpan Pause(TimeSpan pause) => pauses ? pause : TimeSpan.Zero;

    bool IsComputer(int team) => Record.Setup.Teams[team].Computer is not null;

    async Task Tick()
    {
        try
        {
            await Change((state, now) => state.Request switch
            {
                null => MatchRules.KickOff(state, now),
                { } request when IsComputer(request.Team) => MatchRules.Act(state, request.Team, request.Id, ComputerPlayer.Choose(state), now),
                { Deadline: { } deadline } when now >= deadline + Grace.TotalSeconds => MatchRules.TimeOut(state, now),
                _ => TooEarly(state),
            });
        }
        catch (Exception failure) when (!isStopped)
        {
            log.LogError(failure, "Match {Match} could not go on; it will be tried again", Record.Id);
            timer.Change(TimeSpan.FromSeconds(5), Timeout.InfiniteTimeSpan);
        }
    }

    /// <summary>The player answered in the last moment, or the timer went off a little before the clock got there.</summary>
    MatchChange TooEarly(MatchState state)
    {
        Plan();
        return new(state, [], Verdict.StaleInput);
    }

    /// <summary>Writes the result down for those who played, once the match is over.</summary>
    public async Task Report()
    {
        if (State.Result is null || IsReported)
            return;
        try
        {
            await report(this);
            await table.MarkReported(Record.Id);
            IsReported = true;
        }
        catch (Exception failure) when (!isStopped)
        {
            log.LogError(failure, "The result of match {Match} could not be written down", Record.Id);
        }
    }

    static TaskCompletionSource NewSignal() => new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>The batches of the last change, which most players are sent at once; older ones would take up too much room.</summary>
    sealed record Latest(int First, List<StateChanged> Batches)
    {
        public StateChanged? Find(int version) => version >= First && version < First + Batches.Count ? Batches[version - First] : null;
    }

    /// <summary>A player's open stream.</summary>
    sealed class Watcher
    {
        readonly TaskCompletionSource ended = NewSignal();

        public Task Ended => ended.Task;

        public void End(Exception? reason = null)
        {
            if (reason is null)
                ended.TrySetResult();
            else
                ended.TrySetException(reason);
        }
    }
}

using System.Collections.Concurrent;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;

namespace Fieldmark.Engine;

/// <summary>
/// Brings work to the game's thread. As a synchronisation context it carries on what awaited something elsewhere;
/// as a scheduler it serves streams, with delays in game time.
/// </summary>
public sealed class MainThread : SynchronizationContext, IScheduler
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> _queue = new();
    readonly PriorityQueue<Timer, (double Due, long Order)> _timers = new();
    readonly Runtime _runtime;
    readonly int _thread = Environment.CurrentManagedThreadId;
    long _order;

    /// <summary>Set while the thread sleeps; the first call that arrives takes it and wakes the thread.</summary>
    Action? _alarm;

    internal MainThread(Runtime runtime) => _runtime = runtime;

    internal Runtime Runtime => _runtime;

    public bool IsCurrent => Environment.CurrentManagedThreadId == _thread;

    /// <summary>Game time as a date, as schedulers count it.</summary>
    public DateTimeOffset Now => DateTimeOffset.UnixEpoch.AddSeconds(_runtime.Time.Now);

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>The game time at which there is something to run.</summary>
    internal double NextDue => !_queue.IsEmpty ? 0 : _timers.TryPeek(out _, out var key) ? key.Due : double.PositiveInfinity;

    internal void SetAlarm(Action? alarm) => Interlocked.Exchange(ref _alarm, alarm);

    public override void Post(SendOrPostCallback d, object? state)
    {
        _queue.Enqueue((d, state));
        Interlocked.Exchange(ref _alarm, null)?.Invoke();
    }

    public void Post(Action action) => Post(static a => ((Action)a!)(), action);

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
        {
            d(state);
            return;
        }
        using var done = new ManualResetEventSlim();
        Exception? failure = null;
        Post(_ =>
        {
            try { d(state); }
            catch (Exception e) { failure = e; }
            finally { done.Set(); }
        }, null);
        done.Wait();
        if (failure != null)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
    }

    public IDisposable Schedule<TState>(
        TState state, Func<IScheduler, TState, IDisposable> action) => Schedule(state, TimeSpan.Zero, action);

    public IDisposable Schedule<TState>(TState state, DateTimeOffset dueTime, Func<IScheduler, TState, IDisposable> action) =>
        Schedule(state, dueTime - Now, action);

    public IDisposable Schedule<TState>(TState state, TimeSpan dueTime, Func<IScheduler, TState, IDisposable> action)
    {
        var scheduled = new SingleAssignmentDisposable();
        void Run()
        {
            if (!scheduled.IsDisposed)
                scheduled.Disposable = action(this, state);
        }
        if (dueTime <= TimeSpan.Zero)
            Post(Run);
        else if (IsCurrent)
            AddTimer();
        else
            Post(AddTimer);
        return scheduled;

        void AddTimer() => _timers.Enqueue(new Timer(Run), (_runtime.Time.Now + dueTime.TotalSeconds, _order++));
    }

    /// <summary>
    /// Runs what has arrived, and what arrives while it runs, up to a limit that keeps an endless chain from stopping the frame.
    /// </summary>
    internal void Run()
    {
        while (_timers.TryPeek(out var timer, out var key) && key.Due <= _runtime.Time.Now)
        {
            _timers.Dequeue();
            _runtime.Guard(timer.Run);
        }
        for (var left = 100_000; left > 0 && _queue.TryDequeue(out var item); left--)
        {
            try
            {
                item.Call(item.State);
            }
            catch (Exception e)
            {
                _runtime.Log.Exception(e);
            }
        }
    }

    sealed record Timer(Action Run);
}

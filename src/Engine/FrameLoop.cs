namespace Fieldmark.Engine;

/// <summary>What can be awaited on the frame loop. Every wait goes on in the update phase of a later frame, on the game's thread.</summary>
public sealed class FrameLoop
{
    readonly GameTime _time;
    readonly Queue _updates = new(), _ends = new();
    readonly Stack<FrameWait> _pool = new();

    internal FrameLoop(GameTime time) => _time = time;

    /// <summary>Goes on in the next frame.</summary>
    public FrameWait Next(CancellationToken cancellation = default) => Rent(_updates, null, 0, _time.Frame, cancellation);

    /// <summary>Goes on once this much game time has passed.</summary>
    public FrameWait Delay(double seconds, CancellationToken cancellation = default) =>
        Rent(_updates, null, _time.Now + seconds, _time.Frame, cancellation);

    /// <summary>Goes on in the first later frame in which the condition holds; it is tested once a frame.</summary>
    public FrameWait Until(Func<bool> condition, CancellationToken cancellation = default) =>
        Rent(_updates, condition, 0, _time.Frame, cancellation);

    /// <summary>Goes on when this frame has been laid out and is ready to be drawn.</summary>
    public FrameWait End(CancellationToken cancellation = default) => Rent(_ends, null, 0, -1, cancellation);

    /// <summary>The game time at which the first wait ends. Conditions have no time: they are tested whenever a frame runs.</summary>
    internal double NextDue => Math.Min(_updates.NextDue, _ends.NextDue);

    internal void RunUpdates() => _updates.Run(_time.Now, _time.Frame);

    internal void RunEnds() => _ends.Run(_time.Now, _time.Frame);

    internal void Return(FrameWait wait) => _pool.Push(wait);

    FrameWait Rent(Queue queue, Func<bool>? condition, double due, long frame, CancellationToken cancellation)
    {
        if (!_pool.TryPop(out var wait))
            wait = new FrameWait(this);
        wait.Begin(condition, due, frame, cancellation);
        queue.Add(wait);
        return wait;
    }

    internal sealed class Queue
    {
        List<FrameWait> _waiting = [], _running = [];

        public double NextDue
        {
            get
            {
                var next = double.PositiveInfinity;
                foreach (var wait in _waiting)
                    next = Math.Min(next, wait.Due);
                return next;
            }
        }

        public void Add(FrameWait wait) => _waiting.Add(wait);

        public void Run(double now, long frame)
        {
            if (_waiting.Count == 0)
                return;
            (_waiting, _running) = (_running, _waiting);
            foreach (var wait in _running)
                if (!wait.TryEnd(now, frame))
                    _waiting.Add(wait);
            _running.Clear();
        }
    }
}

using System.Runtime.CompilerServices;

namespace Fieldmark.Engine;

/// <summary>
/// A wait on the frame loop. It is used again after it was awaited, so that waiting allocates nothing: await it once, at once;
/// to keep it, or to wait for several together, take <see cref="AsTask"/>.
/// </summary>
public sealed class FrameWait : ICriticalNotifyCompletion
{
    readonly FrameLoop _loop;
    Func<bool>? _condition;
    double _due;
    long _frame;
    CancellationToken _cancellation;
    Action? _continuation;
    Exception? _failure;

    internal FrameWait(FrameLoop loop) => _loop = loop;

    public bool IsCompleted { get; private set; }

    internal double Due => _cancellation.IsCancellationRequested ? 0 : _condition == null ? _due : double.PositiveInfinity;

    public FrameWait GetAwaiter() => this;

    public async Task AsTask() => await this;

    public void OnCompleted(Action continuation) => _continuation = continuation;

    public void UnsafeOnCompleted(Action continuation) => _continuation = continuation;

    public void GetResult()
    {
        var (failure, cancellation) = (_failure, _cancellation);
        _failure = null;
        _condition = null;
        _continuation = null;
        _cancellation = default;
        _loop.Return(this);
        if (failure != null)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        cancellation.ThrowIfCancellationRequested();
    }

    internal void Begin(Func<bool>? condition, double due, long frame, CancellationToken cancellation)
    {
        IsCompleted = false;
        (_condition, _due, _frame, _cancellation) = (condition, due, frame, cancellation);
    }

    /// <summary>A wait that began in this frame's own update phase is not over before the next one.</summary>
    internal bool TryEnd(double now, long frame)
    {
        if (frame <= _frame)
            return false;
        if (!_cancellation.IsCancellationRequested)
        {
            try
            {
                if (_condition != null ? !_condition() : now < _due - 1e-9)
                    return false;
            }
            catch (Exception e)
            {
                _failure = e;
            }
        }
        IsCompleted = true;
        _continuation?.Invoke();
        return true;
    }
}

using System.Reactive.Subjects;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>
/// A subject that loses nothing while nobody listens: it keeps such values, in order, for the next observer. Expects one producer,
/// on any thread; live values are delivered on the producer's.
/// </summary>
public sealed class ReliableSubject<T> : ISubject<T>, IDisposable
{
    readonly Lock _observerLock = new();
    readonly Subject<T> _subject = new();
    readonly Queue<T> _queue = new();

    public void OnNext(T value)
    {
        lock (_observerLock)
            if (!_subject.HasObservers)
            {
                _queue.Enqueue(value);
                return;
            }
        _subject.OnNext(value);
    }

    public void OnError(Exception error) => _subject.OnError(error);

    public void OnCompleted() => _subject.OnCompleted();

    public IDisposable Subscribe(IObserver<T> observer)
    {
        // Both under the lock, so that no value slips in between the kept ones and the live ones.
        lock (_observerLock)
        {
            while (_queue.TryDequeue(out var value))
                observer.OnNext(value);
            return _subject.Subscribe(observer);
        }
    }

    public void Dispose()
    {
        lock (_observerLock)
        {
            _subject.Dispose();
            _queue.Clear();
        }
    }
}

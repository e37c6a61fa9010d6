using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.Core.Utilities;

/// <summary>A value that can be read, set and followed: an observer gets the present value, then every different one.</summary>
public sealed class ReactiveProperty<T>(T initial) : IObservable<T>
{
    readonly BehaviorSubject<T> _subject = new(initial);

    public T Value
    {
        get => _subject.Value;
        set
        {
            if (!EqualityComparer<T>.Default.Equals(value, _subject.Value))
                _subject.OnNext(value);
        }
    }

    public IDisposable Subscribe(IObserver<T> observer) => _subject.AsObservable().Subscribe(observer);
}

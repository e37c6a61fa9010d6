using System.Reactive.Disposables;

namespace Fieldmark.Client.Core.Mvvm;

/// <summary>A view that keeps its model. Whatever it follows for a model ends with the next one, or with the view.</summary>
public abstract class ModelView<T> : Component, IViewModel<T?> where T : class
{
    CompositeDisposable? _following;
    bool _endsWithView;

    public T? Model
    {
        get;
        set
        {
            field = value;
            _following?.Dispose();
            _following = null;
            if (value != null)
                Show(value);
        }
    }

    /// <summary>Shows the new model.</summary>
    protected abstract void Show(T model);

    /// <summary>Hands over every value of the stream as long as the present model is shown. Without a stream nothing happens.</summary>
    protected void Follow<TValue>(IObservable<TValue>? stream, Action<TValue> next)
    {
        if (stream == null)
            return;
        if (!_endsWithView)
        {
            // Also reaches views that were never shown.
            _endsWithView = true;
            Destroyed.Register(() => _following?.Dispose());
        }
        (_following ??= []).Add(stream.Subscribe(next));
    }
}

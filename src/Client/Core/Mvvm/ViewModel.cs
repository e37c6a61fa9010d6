namespace Fieldmark.Client.Core.Mvvm;

/// <summary>Feeds views from streams.</summary>
public static class ViewModel
{
    /// <summary>Shows every model of the stream until the answer is disposed. Without a stream nothing happens.</summary>
    public static IDisposable? Bind<T>(this IViewModel<T> viewModel, IObservable<T>? modelSource) =>
        modelSource?.Subscribe(model => viewModel.Model = model);
}

namespace Fieldmark.Client.Core.Mvvm;

/// <summary>Feeds views from streams.</summary>
public static class ViewModel
{
    /// <summary>Shows every model of the stream until the answer is disposed. Without a stream nothing happens.</summary>
    public static IDisposable? Bind<T>(this IViewModel<T> viewModel, IObservable<T>? modelSource) =>
        modelSource?.Subscribe(model => viewModel.Model = model);

    /// <summary>The same for whoever knows neither the view's type nor its model's.</summary>
    public static IDisposable? BindReflective(object viewModel, IObservable<object?>? modelSource)
    {
        var type = viewModel.GetType();
        var property = type.GetProperty("Model");
        return modelSource?.Subscribe(model =>
            (property ?? throw new MissingMemberException(type.Name, "Model")).SetValue(viewModel, model));
    }
}

using System.Reactive.Linq;

namespace Fieldmark.Client.Navigation;

/// <summary>What the loading screen says and offers. The navigator renews it as long as the screen is there.</summary>
public sealed class LoadingScreenModel(LoadingScreenOptions? options)
{
    public LocalizedString LoadingString { get; } = options?.LoadingText ?? default;

    /// <summary>A second line. Nobody has anything to say there yet.</summary>
    public LocalizedString HintString { get; init; }

    public IObservable<bool> ShowCancel { get; } = options?.ShowCancel ?? Observable.Return(false);

    public LocalizedString CancelText { get; } = options?.CancelText ?? default;

    /// <inheritdoc cref="LoadingScreenOptions.Question"/>
    public Func<Action, Action, SceneObject>? Question { get; } = options?.Question;

    public Action? OnCancelClicked { get; } = options?.OnCancelClicked;
}

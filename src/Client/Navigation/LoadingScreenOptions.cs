namespace Fieldmark.Client.Navigation;

/// <summary>What whoever changes the location wants the loading screen to say and to offer.</summary>
public sealed record LoadingScreenOptions
{
    public LocalizedString LoadingText { get; init; }

    /// <summary>When the cancel button is there; without it, never.</summary>
    public IObservable<bool>? ShowCancel { get; init; }

    public Action? OnCancelClicked { get; init; }
}

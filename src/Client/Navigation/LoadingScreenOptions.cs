namespace Fieldmark.Client.Navigation;

/// <summary>What whoever changes the location wants the loading screen to say and to offer.</summary>
public sealed record LoadingScreenOptions
{
    public const float UsualPatience = 0.5f;

    /// <summary>A match always takes more than a second to appear.</summary>
    public const float PatienceWithMatch = 3;

    public LocalizedString LoadingText { get; init; }

    /// <summary>When the cancel button is there; without it, never.</summary>
    public IObservable<bool>? ShowCancel { get; init; }

    public Action? OnCancelClicked { get; init; }

    /// <summary>Seconds for which the last screen stays in sight instead: most are there before anybody could read that they load.</summary>
    public float Patience { get; init; } = UsualPatience;
}

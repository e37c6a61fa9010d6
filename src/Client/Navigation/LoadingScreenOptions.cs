namespace Fieldmark.Client.Navigation;

/// <summary>What whoever changes the location wants the loading screen to say and to offer.</summary>
public sealed record LoadingScreenOptions
{
    public const float UsualPatience = 0.5f;

    public LocalizedString LoadingText { get; init; }

    /// <summary>When the cancel button is there; without it, never.</summary>
    public IObservable<bool>? ShowCancel { get; init; }

    public LocalizedString CancelText { get; init; } = "common.cancel";

    /// <summary>Makes what has to be answered before anything is cancelled, given what to do after a yes and after a no.</summary>
    public Func<Action, Action, SceneObject>? Question { get; init; }

    public Action? OnCancelClicked { get; init; }

    /// <summary>Seconds for which the last screen stays in sight instead: most are there before anybody could read that they load.</summary>
    public float Patience { get; init; } = UsualPatience;
}

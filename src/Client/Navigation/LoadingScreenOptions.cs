using System.Reactive.Linq;

namespace Fieldmark.Client.Navigation;

/// <summary>What whoever changes the location wants the loading screen to say and to offer.</summary>
public sealed record LoadingScreenOptions
{
    public const float UsualPatience = 0.5f;

    static readonly TimeSpan PatienceBeforeCancel = TimeSpan.FromSeconds(5);

    public LocalizedString LoadingText { get; init; }

    /// <summary>When the cancel button is there; without it, never.</summary>
    public IObservable<bool>? ShowCancel { get; init; }

    public Action? OnCancelClicked { get; init; }

    /// <summary>Seconds for which the last screen stays in sight instead: most are there before anybody could read that they load.</summary>
    public float Patience { get; init; } = UsualPatience;

    /// <summary>For the way into a match, which always takes more than a second to appear. After a while the player may call it off.</summary>
    public static LoadingScreenOptions ForMatch(LocalizedString loadingText, Action cancel, Runtime runtime) => new()
    {
        LoadingText = loadingText,
        ShowCancel = Observable.Timer(PatienceBeforeCancel, runtime.MainThread).Select(static _ => true).StartWith(false),
        OnCancelClicked = cancel,
        Patience = 3,
    };
}

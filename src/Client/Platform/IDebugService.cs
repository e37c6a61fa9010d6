namespace Fieldmark.Client.Platform;

/// <summary>Tells whether this client is one for developers.</summary>
public interface IDebugService
{
    /// <summary>Says nothing before the configuration is known.</summary>
    IObservable<bool> IsDebugEnabledObservable { get; }

    bool IsDebugEnabled { get; }

    /// <summary>Whether a long touch at this place, in pixels of the window, opens the developer menu.</summary>
    bool TouchPositionIsValid(Vector2 position);
}

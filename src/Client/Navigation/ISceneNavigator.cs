namespace Fieldmark.Client.Navigation;

/// <summary>Changes scenes as the history moves.</summary>
public interface ISceneNavigator : IBackKey
{
    void DisableBackButton(BackButtonDisableReason reason, bool disable);

    /// <summary>
    /// Goes back from the dialog or screen that this is a part of, if that is what the player has in front of him. So a second click,
    /// or an answer that comes after he has left, closes nothing else.
    /// </summary>
    void Close(Component part);

    /// <summary>Whether this belongs to the foremost scene, and no other is on its way.</summary>
    bool IsInFront(Component part);

    /// <summary>True while a change runs or waits.</summary>
    IObservable<bool> IsBusy { get; }

    /// <summary>True while something lies over the screen without taking its focus.</summary>
    IObservable<bool> IsOverlayActive { get; }
}

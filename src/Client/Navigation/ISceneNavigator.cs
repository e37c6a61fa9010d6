namespace Fieldmark.Client.Navigation;

/// <summary>Changes scenes as the history moves.</summary>
public interface ISceneNavigator
{
    void DisableBackButton(BackButtonDisableReason reason, bool disable);

    /// <summary>True while a change runs or waits.</summary>
    IObservable<bool> IsBusy { get; }

    /// <summary>True while something lies over the screen without taking its focus.</summary>
    IObservable<bool> IsOverlayActive { get; }
}

namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>
/// Holds the one hint that is shown. A control clears its own with every new model, shows the next one, and then calls
/// <see cref="SendFtueEvent"/> if <see cref="ShouldSendFtueEvent"/> says so.
/// </summary>
public interface ITooltipService
{
    /// <summary>What the view shows: null for nothing, and the same model once a frame while it has a target.</summary>
    IObservable<TooltipModel?> TooltipModel { get; }

    /// <param name="eventParam">The step of the tutorial that is reported when the hint has done its work; empty for none.</param>
    /// <param name="locParams">The named values of the text.</param>
    TooltipBuilder CreateTooltip(
        LocalizedString text, string eventParam = "", IReadOnlyDictionary<string, object?>? locParams = null,
        TooltipPositioningType positioningType = TooltipPositioningType.Auto);

    /// <summary>Where an object is on the stage, now and after every frame; null once it is gone.</summary>
    IObservable<SKRect?> GetTargetRect(SceneObject? target);

    TooltipHandle ShowTooltip(TooltipConfig config);

    /// <summary>Ends when the player has confirmed the hint, or when it is cleared or replaced.</summary>
    Task ShowBlockingTooltip(TooltipConfig config);

    /// <summary>Does nothing when another hint has taken its place.</summary>
    void ClearTooltip(TooltipConfig config);

    void ClearTooltip();

    /// <summary>Forgets everything, because the scene goes. Whoever waits is cancelled.</summary>
    void Reset();

    void TooltipConfirmed();

    /// <summary>A hint was cleared, and not only to be shown again.</summary>
    bool ShouldSendFtueEvent();

    /// <summary>Reports the step of the hint that was cleared last, once.</summary>
    void SendFtueEvent();

    /// <summary>The hint that was cleared last had this text.</summary>
    bool LastTooltipHandleEquals(LocalizedString text);

    /// <summary>No hint was shown without blocking since the last one was cleared.</summary>
    bool IsEmpty();
}

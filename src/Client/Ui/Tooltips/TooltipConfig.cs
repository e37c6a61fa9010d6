namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>One showing of a hint. Two with the same words are still two.</summary>
public sealed class TooltipConfig(Tooltip tooltip, bool blocking)
{
    public LocalizedString Text => tooltip.Words.Text;

    public IReadOnlyDictionary<string, object?>? LocParams => tooltip.Words.LocParams;

    public TooltipPositioningType PositioningType => tooltip.Words.PositioningType;

    public string EventParam => tooltip.Words.EventParam;

    public SceneObject? Target => tooltip.Target;

    public SceneObject[] Bright => tooltip.Bright;

    public IObservable<SKRect?> TargetRect => tooltip.TargetRect;

    public bool Blocking => blocking;
}

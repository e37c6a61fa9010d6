namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>A hint that is ready to be shown.</summary>
public sealed record Tooltip(TooltipBuilder Words, SceneObject? Target, IObservable<SKRect?> TargetRect)
{
    /// <summary>What stays bright beside the target.</summary>
    public SceneObject[] Bright { get; init; } = [];

    /// <summary>Asks for something: the player can act, and the hint stays until it is cleared.</summary>
    public TooltipHandle Show() => Words.Service.ShowTooltip(new TooltipConfig(this, blocking: false));

    /// <summary>Explains something: the player can do nothing but confirm it.</summary>
    public Task Block() => Words.Service.ShowBlockingTooltip(new TooltipConfig(this, blocking: true));
}

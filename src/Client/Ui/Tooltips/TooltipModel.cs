namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>The hint that is shown.</summary>
public sealed class TooltipModel
{
    /// <summary>What it speaks of; null for nothing in particular.</summary>
    public SceneObject? Target { get; init; }

    /// <summary>Where that is on the stage.</summary>
    public SKRect? TargetRect { get; set; }

    /// <inheritdoc cref="Tooltip.Bright"/>
    public SceneObject[] Bright { get; init; } = [];

    public TooltipPositioningType PositioningType { get; init; }

    public LocalizedString Text { get; init; }

    public IReadOnlyDictionary<string, object?>? LocParams { get; init; }

    public bool Blocking { get; init; }

    public Action? OnClosed { get; init; }
}

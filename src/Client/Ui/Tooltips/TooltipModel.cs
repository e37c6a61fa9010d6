namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>The hint that is shown.</summary>
public sealed class TooltipModel
{
    /// <summary>What it speaks of, on the stage; null for nothing in particular.</summary>
    public SKRect? TargetRect { get; set; }

    public TooltipPositioningType PositioningType { get; init; }

    public LocalizedString Text { get; init; }

    public IReadOnlyDictionary<string, object?>? LocParams { get; init; }

    public bool Blocking { get; init; }

    public Action? OnClosed { get; init; }
}

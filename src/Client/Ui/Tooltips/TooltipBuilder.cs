using System.Reactive.Linq;

namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>A hint that has its words, and no place yet.</summary>
public sealed record TooltipBuilder(
    ITooltipService Service, LocalizedString Text, string EventParam, IReadOnlyDictionary<string, object?>? LocParams,
    TooltipPositioningType PositioningType)
{
    /// <summary>Points at an object wherever it moves, on the pitch too.</summary>
    public Tooltip WithTarget(SceneObject? target) => new(this, target, Service.GetTargetRect(target));

    /// <summary>Stands in the middle of the stage.</summary>
    /// <param name="bright">What it speaks of, if that is more than one thing.</param>
    public Tooltip Popup(params SceneObject[] bright) => new(this, null, Observable.Return<SKRect?>(null)) { Bright = bright };
}

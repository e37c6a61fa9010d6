using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The steps that the big moments are made of. Each ends as cancelled when the player leaves the match meanwhile.</summary>
static class Staging
{
    public static TransitionScreenViewModel Curtain() => new() { Model = new(false) };

    public static Task Cover(this TransitionScreenViewModel curtain)
    {
        curtain.PostSound(AudioIds.EVENTS.UI_MTCH_TRANSITIONWHOOSH);
        return curtain.Finish(curtain.TransitionToModel(new(true)));
    }

    public static Task Uncover(this TransitionScreenViewModel curtain) => curtain.Finish(curtain.TransitionToModel(new(false)));

    public static Task PlayThrough(this ClipPlayer player, Clip clip) => player.Finish(player.Play(clip));

    public static Task Animate(this Component view, float seconds, Action<float> show) => view.Finish(view.Play(seconds, show));

    public static async Task Wait(this Component view, double seconds) => await view.Runtime.Frames.Delay(seconds, view.Destroyed);

    /// <summary>Waits for an animation that would end quietly with its view.</summary>
    public static async Task Finish(this Component view, Task animation)
    {
        await animation;
        view.Destroyed.ThrowIfCancellationRequested();
    }

    /// <summary>Holds the moment until the player has read one of the academy's hints. Without a target it stands in the middle.</summary>
    public static Task Explain(
        this ITooltipService? tooltips, string hint, SceneObject? target = null, string eventParam = "",
        TooltipPositioningType side = TooltipPositioningType.Auto)
    {
        var tooltip = tooltips?.CreateTooltip($"academy.duel.{hint}", eventParam, null, side);
        return (target == null ? tooltip?.Popup() : tooltip?.WithTarget(target))?.Block() ?? Task.CompletedTask;
    }
}

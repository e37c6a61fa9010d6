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

    /// <summary>Plays a clip in which everything stands still for a while, to be read. A press ends that, and nothing before it.</summary>
    public static async Task PlayThrough(this ClipPlayer player, Clip clip, float stillFrom, float stillTo)
    {
        var playing = player.PlayThrough(clip);
        while (!playing.IsCompleted)
        {
            var time = player.NormalisedTime * clip.Length;
            if (player.Runtime.Input.WasTouched && time >= stillFrom && time < stillTo)
                player.NormalisedTime = stillTo / clip.Length;
            await player.Runtime.Frames.Next(player.Destroyed);
        }
        await playing;
    }

    /// <summary>Lets what is there be read, for so long or until the player presses.</summary>
    public static async Task Stand(this Component view, double seconds)
    {
        var (runtime, end) = (view.Runtime, view.Runtime.Time.Now + seconds);
        await runtime.Frames.Until(() => runtime.Time.Now >= end || runtime.Input.WasTouched, view.Destroyed);
    }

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
        TooltipPositioningType side = TooltipPositioningType.Auto, params SceneObject[] bright)
    {
        var tooltip = tooltips?.CreateTooltip($"academy.duel.{hint}", eventParam, null, side);
        return (target == null ? tooltip?.Popup(bright) : tooltip?.WithTarget(target))?.Block() ?? Task.CompletedTask;
    }
}

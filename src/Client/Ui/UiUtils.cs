namespace Fieldmark.Client.Ui;

/// <summary>Small things that many views need.</summary>
public static partial class UiUtils
{
    /// <summary>Shows the end of the clip at once.</summary>
    public static void SkipAnimation(ClipPlayer? animation, Clip? clip)
    {
        if (animation != null && clip != null)
            animation.Sample(clip, clip.Length);
    }

    /// <summary>Plays the clip from its start and waits as long as it is. Cancelling ends the wait, quietly, and not the clip.</summary>
    public static Task PlayAnimation(ClipPlayer? animation, Clip? clip, CancellationToken cancellationToken = default) =>
        PlayAnimationFixedDelay(animation, clip, cancellationToken, clip?.Length ?? 0);

    /// <summary>The same, with a wait of another length.</summary>
    public static async Task PlayAnimationFixedDelay(
        ClipPlayer? animation, Clip? clip, CancellationToken cancellationToken, float delayValue)
    {
        if (animation == null || clip == null)
            return;
        var runtime = animation.Runtime;
        animation.Play(clip).RunOn();
        var end = runtime.Time.Now + delayValue;
        while (runtime.Time.Now < end - 1e-6 && !cancellationToken.IsCancellationRequested)
            await runtime.Frames.Next();
    }
}

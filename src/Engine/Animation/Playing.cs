namespace Fieldmark.Engine.Animation;

/// <summary>Movements that an impatient player may cut short.</summary>
public static class Playing
{
    /// <summary>
    /// Hands over the share of the time that has passed, frame by frame. Hurried or not, the last one is 1, unless the owner has gone.
    /// </summary>
    public static async Task Play(this Component owner, float seconds, Action<float> show, CancellationToken hurry = default)
    {
        for (var time = 0f; time < seconds && !hurry.IsCancellationRequested && !owner.IsDestroyed;)
        {
            var runtime = owner.Runtime;
            show(time / seconds);
            await runtime.Frames.Next();
            time += runtime.Time.Delta;
        }

        if (!owner.IsDestroyed)
            show(1);
    }
}

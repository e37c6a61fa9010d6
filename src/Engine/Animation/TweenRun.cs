namespace Fieldmark.Engine.Animation;

/// <summary>The one animation that a tween runs: a new one ends the one before.</summary>
sealed class TweenRun
{
    CancellationTokenSource? _source;

    public Task Start(EasingUtils.CurveParams curve, Action<float> step)
    {
        Cancel();
        _source = new CancellationTokenSource();
        return EasingUtils.Ease(curve, step, _source.Token);
    }

    public void Cancel()
    {
        _source?.Cancel();
        _source = null;
    }
}

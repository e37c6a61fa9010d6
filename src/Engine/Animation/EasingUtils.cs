namespace Fieldmark.Engine.Animation;

/// <summary>Runs an eased value over the frames of the game.</summary>
public static class EasingUtils
{
    /// <summary>How one animation runs. Changes take effect with the next frame.</summary>
    public sealed class CurveParams
    {
        public enum TweenType { PlayOnce, PingPong, Loop }

        /// <summary>Seconds of one pass.</summary>
        public float Time = 0.5f;
        public TweenType Type = TweenType.PlayOnce;
        public Curves.Type Curve = Curves.Type.Quadratic;
        public Curves.Direction Direction = Curves.Direction.Out;
        public KeyedCurve? CustomCurve;

        /// <summary>Seconds before the first step.</summary>
        public float Delay;

        /// <summary>The eased value after a part of the time, from 0 to 1.</summary>
        public float At(float part) => Curves.Ease(part, Curve, Direction, CustomCurve);
    }

    /// <summary>
    /// Hands the eased share of the way to a method, frame by frame in game time. The first step runs inside the call. A run that
    /// plays once always ends with the value at 1; the others end only when they are cancelled.
    /// </summary>
    public static async Task Ease(
        CurveParams curveParams, Action<float> f, CancellationToken cancellationToken = default, Action? onComplete = null)
    {
        var runtime = Runtime.Current;
        cancellationToken.ThrowIfCancellationRequested();
        if (curveParams.Delay > 0)
        {
            f(curveParams.At(0));
            await runtime.Frames.Delay(curveParams.Delay, cancellationToken);
        }
        var timer = 0f;
        while (true)
        {
            timer += runtime.Time.Delta;
            var (length, once) = (curveParams.Time, curveParams.Type == CurveParams.TweenType.PlayOnce);
            // A pass without length has no middle: it is either over or never gets anywhere.
            if (length > 0)
                f(curveParams.At(Math.Min(Fold(timer, length, curveParams.Type) / length, 1)));
            else if (once)
                f(curveParams.At(1));
            if (once && timer > length)
            {
                onComplete?.Invoke();
                return;
            }
            await runtime.Frames.Next(cancellationToken);
        }
    }

    static float Fold(float timer, float length, CurveParams.TweenType type) => type switch
    {
        CurveParams.TweenType.Loop => Repeat(timer, length),
        CurveParams.TweenType.PingPong => length - MathF.Abs(Repeat(timer, 2 * length) - length),
        _ => timer,
    };

    static float Repeat(float x, float length) => Math.Clamp(x - MathF.Floor(x / length) * length, 0, length);
}

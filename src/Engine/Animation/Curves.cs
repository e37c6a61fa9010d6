/*
 * Turns a share of time, t from 0 to 1, into a share of the way. Ease chooses a nested class by
 * curve, and that class hands its three forms to Pick, which calls the one for the direction. The
 * functions keep no state, so they can also be passed around singly as delegates. They don't clamp
 * t, so callers keep it in range. Results start at 0 and end at 1, apart from rounding, but Back
 * and Elastic leave that range on the way, and a custom curve follows its own keys.
 */
namespace Fieldmark.Engine.Animation;

/// <summary>Easing functions: they turn the share of time that has passed into the share of the way that is done.</summary>
public static class Curves
{
    public enum Type { Linear, Sine, Quadratic, Cubic, Quartic, Quintic, Exponential, Circular, Back, Bounce, Elastic, Custom }

    public enum Direction { In, Out, InOut }

    /// <summary>
    /// Linear and Custom ignore the direction. A custom curve is evaluated at t as it stands, so
    /// its keys should span times 0 to 1.
    /// </summary>
    public static float Ease(float t, Type curve, Direction direction, KeyedCurve? customCurve = null) => curve switch
    {
        Type.Linear => t,
        Type.Sine => Sine.Ease(t, direction),
        Type.Quadratic => Quadratic.Ease(t, direction),
        Type.Cubic => Cubic.Ease(t, direction),
        Type.Quartic => Quartic.Ease(t, direction),
        Type.Quintic => Quintic.Ease(t, direction),
        Type.Exponential => Exponential.Ease(t, direction),
        Type.Circular => Circular.Ease(t, direction),
        Type.Back => Back.Ease(t, direction),
        Type.Bounce => Bounce.Ease(t, direction),
        Type.Elastic => Elastic.Ease(t, direction),
        Type.Custom => (customCurve ?? throw new InvalidOperationException("A custom easing needs its curve.")).Evaluate(t),
        _ => throw new NotImplementedException($"There is no curve {curve}."),
    };

    public static class Sine
    {
        /// <summary>
        /// A quarter of a cosine wave: at 0.5 it gives 1 - cos 45°, about 0.29, and EaseOut gives
        /// about 0.71.
        /// </summary>
        public static float EaseIn(float t) => 1 - MathF.Cos(t * MathF.PI * 0.5f);
        public static float EaseOut(float t) => MathF.Sin(t * MathF.PI * 0.5f);
        /// <summary>
        /// Half a cosine wave, level at both ends; 0.25 gives about 0.15.
        /// </summary>
        public static float EaseInOut(float t) => -(MathF.Cos(t * MathF.PI) - 1) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Quadratic
    {
        public static float EaseIn(float t) => t * t;
        /// <summary>
        /// EaseIn run backwards and turned over: 0.25 gives 1 - 0.75², which is 0.4375.
        /// </summary>
        public static float EaseOut(float t) => 1 - EaseIn(1 - t);
        /// <summary>
        /// Each half covers half the way. 0.25 gives 2 * 0.0625 = 0.125, and 0.75 gives 1 - 0.5² /
        /// 2 = 0.875.
        /// </summary>
        public static float EaseInOut(float t) => t < 0.5f ? 2 * EaseIn(t) : 1 - EaseIn(2 - 2 * t) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Cubic
    {
        public static float EaseIn(float t) => t * t * t;
        public static float EaseOut(float t) => 1 - EaseIn(1 - t);
        /// <summary>
        /// The factor makes the halves meet at 0.5: 4 * 0.5³ is 0.5. For a power n it is 2 to the n
        /// - 1, hence 8 and 16 in the next two classes.
        /// </summary>
        public static float EaseInOut(float t) => t < 0.5f ? 4 * EaseIn(t) : 1 - EaseIn(2 - 2 * t) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Quartic
    {
        public static float EaseIn(float t) => t * t * t * t;
        public static float EaseOut(float t) => 1 - EaseIn(1 - t);
        public static float EaseInOut(float t) => t < 0.5f ? 8 * EaseIn(t) : 1 - EaseIn(2 - 2 * t) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Quintic
    {
        public static float EaseIn(float t) => t * t * t * t * t;
        public static float EaseOut(float t) => 1 - EaseIn(1 - t);
        public static float EaseInOut(float t) => t < 0.5f ? 16 * EaseIn(t) : 1 - EaseIn(2 - 2 * t) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Exponential
    {
        /// <summary>
        /// The power alone would give 2^-10, about 0.001, at 0, so the start is set apart to be
        /// exact.
        /// </summary>
        public static float EaseIn(float t) => t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10);
        /// <summary>
        /// Here it is the end that the power misses, by the same 0.001.
        /// </summary>
        public static float EaseOut(float t) => t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t);
        /// <summary>
        /// Both ends are returned as they are. Between them 0.25 gives 2^-5 / 2, about 0.016, and
        /// 0.75 gives about 0.984.
        /// </summary>
        public static float EaseInOut(float t) =>
            t is <= 0 or >= 1 ? t : t < 0.5f ? MathF.Pow(2, 20 * t - 10) * 0.5f : (2 - MathF.Pow(2, 10 - 20 * t)) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Circular
    {
        /// <summary>
        /// A quarter of a circle: 0.6 gives 1 - √0.64 = 0.2. Beyond 1 the root is of a negative
        /// number and the result is NaN.
        /// </summary>
        public static float EaseIn(float t) => 1 - MathF.Sqrt(1 - t * t);
        public static float EaseOut(float t) => MathF.Sqrt(1 - (t - 1) * (t - 1));
        /// <summary>
        /// Two quarter circles at half size: 0.3 gives 0.1 and 0.7 gives 0.9.
        /// </summary>
        public static float EaseInOut(float t) =>
            t < 0.5f ? (1 - MathF.Sqrt(1 - 2 * t * (2 * t))) * 0.5f : (MathF.Sqrt(1 - (2 - 2 * t) * (2 - 2 * t)) + 1) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    /// <summary>Swings a little beyond its ends.</summary>
    public static class Back
    {
        /// <summary>
        /// Swing makes EaseIn dip to about -0.1, near t = 0.42. EaseInOut halves its curve, so it
        /// needs the wider swing to go equally far.
        /// </summary>
        const float Swing = 1.70158f, WideSwing = Swing * 1.525f;

        public static float EaseIn(float t) => (Swing + 1) * t * t * t - Swing * t * t;
        public static float EaseOut(float t) => 1 - EaseIn(1 - t);

        public static float EaseInOut(float t)
        {
            if (t < 0.5f)
                return 2 * t * (2 * t) * (2 * (WideSwing + 1) * t - WideSwing) * 0.5f;
            // Runs from -1 to 0 in the second half. At -1 the result is (-1 + 2) / 2 = 0.5, where
            // the first half ended.
            var u = 2 * t - 2;
            return (u * u * ((WideSwing + 1) * u + WideSwing) + 2) * 0.5f;
        }

        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Bounce
    {
        /// <summary>
        /// Steepness is Length squared, so the first arc reaches 1 exactly at t = 1 / Length.
        /// </summary>
        const float Steepness = 7.5625f, Length = 2.75f;

        /// <summary>
        /// Derived from EaseOut, the other way round than in the power curves.
        /// </summary>
        public static float EaseIn(float t) => 1 - EaseOut(1 - t);

        public static float EaseOut(float t)
        {
            // Picks the arc by time: low is when it is at its lowest, height its value there. The
            // pairs fit the steepness, so that neighbouring arcs meet at 1. For t = 0.5 the second
            // applies, giving about 0.016 + 0.75 = 0.766.
            var (low, height) = t switch
            {
                < 1 / Length => (0f, 0f),
                < 2 / Length => (1.5f / Length, 0.75f),
                < 2.5f / Length => (2.25f / Length, 0.9375f),
                _ => (2.625f / Length, 0.984375f),
            };
            return Steepness * (t - low) * (t - low) + height;
        }

        public static float EaseInOut(float t) => t < 0.5f ? (1 - EaseOut(1 - 2 * t)) * 0.5f : (EaseOut(2 * t - 1) + 1) * 0.5f;
        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    public static class Elastic
    {
        /// <summary>
        /// The sines take 10 * t and 20 * t, so a full wave lasts 0.3 of the time with Wave and
        /// 0.225 with LongWave.
        /// </summary>
        const float Wave = 2 * MathF.PI / 3, LongWave = 2 * MathF.PI / 4.5f;

        /// <summary>
        /// The offset 10.75 puts the sine at -1 when t is 1, so the curve arrives at 1. At 0 a
        /// small remainder would be left, hence the exact ends.
        /// </summary>
        public static float EaseIn(float t) => t is <= 0 or >= 1 ? t : -MathF.Pow(2, 10 * t - 10) * MathF.Sin((10 * t - 10.75f) * Wave);
        public static float EaseOut(float t) => t is <= 0 or >= 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((10 * t - 0.75f) * Wave) + 1;

        public static float EaseInOut(float t)
        {
            if (t is <= 0 or >= 1)
                return t;
            var s = 20 * t;
            // At t = 0.5 the sine is -1 and both powers are 1, so either branch gives 0.5 and the
            // halves join. A change to 11.125 or LongWave would break that.
            var wave = MathF.Sin((s - 11.125f) * LongWave) * 0.5f;
            return t < 0.5f ? -MathF.Pow(2, s - 10) * wave : MathF.Pow(2, 10 - s) * wave + 1;
        }

        public static float Ease(float t, Direction direction) => Pick(t, direction, EaseIn, EaseOut, EaseInOut);
    }

    /// <summary>
    /// Calls just the chosen form. A value outside the enum throws instead of falling back to some
    /// direction.
    /// </summary>
    static float Pick(
        float t, Direction direction, Func<float, float> easeIn, Func<float, float> easeOut,
        Func<float, float> easeInOut) => direction switch
    {
        Direction.In => easeIn(t),
        Direction.Out => easeOut(t),
        Direction.InOut => easeInOut(t),
        _ => throw new NotImplementedException($"There is no direction {direction}."),
    };
}

namespace Fieldmark.Engine.Animation;

/// <summary>The few ways in which things move in this game.</summary>
public static class Ease
{
    public static readonly Func<float, float> Linear = static t => t;

    /// <summary>Starts at once and comes to rest gently.</summary>
    public static readonly Func<float, float> Out = Curves.Quadratic.EaseOut;

    /// <summary>Sets off gently and arrives at full speed.</summary>
    public static readonly Func<float, float> In = Curves.Quadratic.EaseIn;

    public static readonly Func<float, float> InOut = Curves.Quadratic.EaseInOut;

    /// <summary>Shoots 8 % beyond its end and settles.</summary>
    public static readonly Func<float, float> Spring = static t =>
    {
        var u = t - 1;
        return 1 + 2.5f * u * u * u + 1.5f * u * u;
    };

    /// <summary>Holds the value before and jumps at the end.</summary>
    public static readonly Func<float, float> Step = static t => t < 1 ? 0 : 1;
}

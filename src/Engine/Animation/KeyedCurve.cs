namespace Fieldmark.Engine.Animation;

/// <summary>A point of a <see cref="KeyedCurve"/> and how steeply the curve runs before and after it.</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>A smooth curve through points. Before the first and after the last it stays level.</summary>
public sealed class KeyedCurve
{
    readonly CurveKey[] _keys;

    public KeyedCurve(params ReadOnlySpan<CurveKey> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
            return 0;
        if (!(time > _keys[0].Time))
            return _keys[0].Value;
        for (var i = 1; i < _keys.Length; i++)
        {
            if (time > _keys[i].Time)
                continue;
            var (a, b) = (_keys[i - 1], _keys[i]);
            var length = b.Time - a.Time;
            float t = (time - a.Time) / length, t2 = t * t, t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * a.OutSlope * length
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * b.InSlope * length;
        }
        return _keys[^1].Value;
    }
}

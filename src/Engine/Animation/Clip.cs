namespace Fieldmark.Engine.Animation;

/// <summary>An animation that was written once and serves every view of its kind.</summary>
public abstract class Clip(string name, float length)
{
    public string Name { get; } = name;

    /// <summary>Seconds.</summary>
    public float Length { get; } = length;

    internal abstract void Apply(object view, float time);

    internal abstract void Raise(object view, float after, float until);
}

/// <summary>
/// A value at a time, and how it is reached from the one before. Written as a tuple: <c>(0.3f, 1f, Ease.Out)</c>.
/// </summary>
public readonly record struct Key<T>(float Time, T Value, Func<float, float>? Easing = null)
{
    public static implicit operator Key<T>((float Time, T Value) key) => new(key.Time, key.Value);

    public static implicit operator Key<T>((float Time, T Value, Func<float, float> Easing) key) => new(key.Time, key.Value, key.Easing);
}

/// <summary>A clip for views of one type: tracks that write values, and events.</summary>
public sealed class Clip<TView>(string name, float length) : Clip(name, length) where TView : class
{
    readonly List<Action<TView, float>> _tracks = [];
    readonly List<(float Time, Action<TView> Call)> _events = [];

    public Clip<TView> Track(Action<TView, float> write, params Key<float>[] keys) => Track(write, float.Lerp, keys);

    public Clip<TView> Track(Action<TView, Vector2> write, params Key<Vector2>[] keys) => Track(write, Vector2.Lerp, keys);

    public Clip<TView> Track(Action<TView, float> write, KeyedCurve curve)
    {
        _tracks.Add((view, time) => write(view, curve.Evaluate(time)));
        return this;
    }

    public Clip<TView> Track<T>(Action<TView, T> write, Func<T, T, float, T> mix, params Key<T>[] keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A track needs a key.", nameof(keys));
        _tracks.Add((view, time) =>
        {
            var next = 0;
            while (next < keys.Length && keys[next].Time <= time)
                next++;
            if (next == 0 || next == keys.Length)
            {
                write(view, keys[Math.Max(0, next - 1)].Value);
                return;
            }
            var (a, b) = (keys[next - 1], keys[next]);
            var share = (time - a.Time) / (b.Time - a.Time);
            write(view, mix(a.Value, b.Value, b.Easing?.Invoke(share) ?? share));
        });
        return this;
    }

    /// <summary>Calls the view when playing passes this time. Sampling never does.</summary>
    public Clip<TView> Event(float time, Action<TView> call)
    {
        _events.Add((time, call));
        return this;
    }

    /// <summary>Puts the view where the clip has it at this time.</summary>
    public void Sample(TView view, float time)
    {
        foreach (var track in _tracks)
            track(view, time);
    }

    internal override void Apply(object view, float time) => Sample((TView)view, time);

    internal override void Raise(object view, float after, float until)
    {
        foreach (var (time, call) in _events)
            if (time > after && time <= until)
                call((TView)view);
    }
}

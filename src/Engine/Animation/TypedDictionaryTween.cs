/*
 * Moves a property between values that are looked up by key. Play takes both ends from Values,
 * SetState starts from whatever the property holds now, and Snap writes at once without animating.
 * Both animated ways go through one TweenRun, so a new movement cancels the one before.
 */
namespace Fieldmark.Engine.Animation;

/// <summary>A tween between named values of one type. The curve of the value that it moves to shapes the way.</summary>
public abstract class TypedDictionaryTween<T> : BaseDictionaryTween where T : struct
{
    public sealed class KeyFrame
    {
        public required string Key { get; init; }
        public T Value { get; set; }
        public EasingUtils.CurveParams Curve { get; init; } = new();
    }

    readonly TweenRun _run = new();
    /// <summary>
    /// The key last aimed at, not the one reached: it is set before the movement ends, and is null
    /// until a key is first chosen.
    /// </summary>
    string? _state;

    public KeyFrame[] Values { get; set; } = [];

    public override Task Play(string start, string end)
    {
        if (Find(start) is not { } from || Find(end) is not { } to)
        {
            Runtime.Log.ErrorFormat("Missing keyframe for {0} or {1}", start, end);
            return Task.CompletedTask;
        }
        _state = end;
        return Animate(from.Value, to.Value, to.Curve);
    }

    public override Task SetState(string key)
    {
        if (_state == key)
            return Task.CompletedTask;
        if (FindOrLog(key) is not { } to)
            return Task.CompletedTask;
        _state = key;
        return Animate(GetValue(), to.Value, to.Curve);
    }

    public override void Snap(string key)
    {
        if (FindOrLog(key) is not { } to)
            return;
        // Cancelled first, or the next step of a running movement could write over the snapped
        // value.
        CancelTasks();
        _state = key;
        SetValue(to.Value);
    }

    public Task Animate(T a, T b, EasingUtils.CurveParams curve) => _run.Start(curve, t => SetValue(Lerp(a, b, t)));

    public void CancelTasks() => _run.Cancel();

    protected abstract void SetValue(T value);

    protected abstract T GetValue();

    protected abstract T Lerp(T a, T b, float t);

    protected override void OnDestroy() => CancelTasks();

    /// <summary>
    /// The first of several equal keys wins.
    /// </summary>
    KeyFrame? Find(string key) => Array.Find(Values, frame => frame.Key == key);

    KeyFrame? FindOrLog(string key)
    {
        var found = Find(key);
        if (found == null)
            Runtime.Log.ErrorFormat("Missing keyframe for {0}", key);
        return found;
    }
}

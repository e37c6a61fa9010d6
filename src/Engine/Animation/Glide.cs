namespace Fieldmark.Engine.Animation;

/// <summary>A number that moves to where it is sent, in game time. The latest order counts, and it ends with its owner.</summary>
public sealed class Glide(Component owner, Action<float> write, float value = 0)
{
    int _order;

    public float Value { get; private set; } = value;

    /// <summary>Where it will be in the end.</summary>
    public float Target { get; private set; } = value;

    public bool IsMoving { get; private set; }

    public void Set(float target)
    {
        _order++;
        IsMoving = false;
        Target = target;
        Write(target);
    }

    /// <summary>Moves there in this time. The task ends with the move, or when another order takes over.</summary>
    public async Task To(float target, float seconds, Func<float, float>? easing = null, float delay = 0)
    {
        if (!owner.IsLive || seconds <= 0)
        {
            Set(target);
            return;
        }
        var (order, from, time) = (++_order, Value, -delay);
        (Target, IsMoving) = (target, true);
        var runtime = owner.Runtime;
        while (time < seconds)
        {
            await runtime.Frames.Next();
            if (order != _order || owner.IsDestroyed)
                return;
            time += runtime.Time.Delta;
            if (time > 0)
                Write(time < seconds ? from + (target - from) * (easing ?? Ease.Out)(time / seconds) : target);
        }
        IsMoving = false;
    }

    void Write(float value)
    {
        Value = value;
        write(value);
    }
}

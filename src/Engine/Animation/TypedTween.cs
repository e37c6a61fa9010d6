namespace Fieldmark.Engine.Animation;

/// <summary>A tween between two values of one type. Derived ones say which property it writes.</summary>
public abstract class TypedTween<T> : BaseTween where T : struct
{
    readonly TweenRun _run = new();
    bool _state;

    /// <summary>Value of the backward state.</summary>
    public new T Start { get; set; }

    /// <summary>Value of the forward state.</summary>
    public T End { get; set; }

    public EasingUtils.CurveParams Curve { get; set; } = new();

    /// <summary>Plays forward when the object first appears.</summary>
    public bool PlayOnAwake { get; set; }

    public override Task Play(bool forward)
    {
        _state = forward;
        return forward ? Animate(Start, End) : Animate(End, Start);
    }

    public override Task SetState(bool forward)
    {
        if (_state == forward)
            return Task.CompletedTask;
        _state = forward;
        return Animate(GetValue(), forward ? End : Start);
    }

    public override void Snap(bool forward)
    {
        CancelTasks();
        _state = forward;
        SetValue(forward ? End : Start);
    }

    public Task Animate(T a, T b) => _run.Start(Curve, t => SetValue(Lerp(a, b, t)));

    public void CancelTasks() => _run.Cancel();

    protected abstract void SetValue(T value);

    protected abstract T GetValue();

    protected abstract T Lerp(T a, T b, float t);

    protected override void Awake()
    {
        if (PlayOnAwake)
            _ = Play(true);
    }

    protected override void OnDestroy() => CancelTasks();
}

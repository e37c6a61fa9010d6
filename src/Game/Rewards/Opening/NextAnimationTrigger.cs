namespace Fieldmark.Game.Rewards.Opening;

/// <summary>
/// The player's presses during one opening: a press hurries whatever moves, or ends a wait. Once <paramref name="stop"/> is
/// cancelled every movement and every wait ends with that cancellation, and nothing is shown any more.
/// </summary>
public sealed class NextAnimationTrigger(Component screen, CancellationToken stop)
{
    CancellationTokenSource _hurry = new();
    double _nextSkipTime, _waitsSince;
    Prompt? _prompt;
    bool _isPressed, _isPressedEarly;

    /// <summary>Cancelled by the next press.</summary>
    public CancellationToken Hurry => _hurry.Token;

    /// <summary>What to tell the player now, if he has kept the opening waiting.</summary>
    public Prompt? DuePrompt => screen.Runtime.Time.Now > _waitsSince + _prompt?.After ? _prompt : null;

    bool IsIgnoring => screen.Runtime.Time.Now < _nextSkipTime;

    public void Press()
    {
        _isPressedEarly = IsIgnoring;
        if (_isPressedEarly)
            return;

        _isPressed = true;
        _hurry.Cancel();
        _hurry = new();
    }

    /// <summary>
    /// Lets no press count for a while, so that the player sees what is shown. If a wait follows, one that came too early ends it then.
    /// </summary>
    public void Ignore(float seconds) => (_nextSkipTime, _isPressedEarly) = (screen.Runtime.Time.Now + seconds, false);

    /// <inheritdoc cref="Playing.Play"/>
    public async Task Play(float seconds, Action<float> show, CancellationToken hurry)
    {
        await screen.Play(seconds, part =>
        {
            stop.ThrowIfCancellationRequested();
            show(part);
        }, hurry);
        stop.ThrowIfCancellationRequested();
    }

    public Task Pause(float seconds, CancellationToken hurry) => Play(seconds, static _ => { }, hurry);

    public Task Move(SceneObject item, Pose from, Pose to, float seconds, Func<float, float> easing, CancellationToken hurry) =>
        Play(seconds, part => from.Towards(to, easing(part)).Put(item), hurry);

    /// <summary>Moves, turns and grows, each in its own time.</summary>
    public Task Fly(SceneObject item, Pose from, Pose to, GachaRewardAnimationSettings settings, CancellationToken hurry)
    {
        var (movement, rotation, scale) = (settings.MovementCurve, settings.RotationCurve, settings.ScaleCurve);
        var seconds = Math.Max(movement.Time, Math.Max(rotation.Time, scale.Time));
        return Play(seconds, part =>
        {
            var turned = from.Towards(to, At(rotation));
            (from.Towards(to, At(movement)) with { Scale = from.Towards(to, At(scale)).Scale, Angle = turned.Angle, Tilt = turned.Tilt })
                .Put(item);

            float At(EasingUtils.CurveParams curve) => curve.At(Math.Min(1, part * seconds / curve.Time));
        }, hurry);
    }

    public async Task Until(Func<bool> condition)
    {
        if (!condition())
            await screen.Runtime.Frames.Until(condition, stop);
        stop.ThrowIfCancellationRequested();
    }

    /// <summary>Any press since the last of these waits will do: whoever was in a hurry goes on being so.</summary>
    public async Task WaitForInput(Prompt prompt)
    {
        await WaitFor(() => _isPressed, prompt);
        _isPressed = false;
    }

    /// <summary>Only a press from now on will do. It also counts for the next <see cref="WaitForInput"/>.</summary>
    public Task WaitForNewInput(Prompt prompt)
    {
        var next = Hurry;
        return WaitFor(() => next.IsCancellationRequested, prompt);
    }

    async Task WaitFor(Func<bool> press, Prompt prompt)
    {
        (_prompt, _waitsSince) = (prompt, screen.Runtime.Time.Now);
        await Until(() => !IsIgnoring);
        if (_isPressedEarly)
            Press();
        await Until(press);
        _prompt = null;
    }
}

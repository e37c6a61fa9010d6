using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// Turns a card about its upright axis: by itself until somebody touches it, then with the finger. It always comes to rest on its
/// front or its back.
/// </summary>
public sealed class DragRotationArea : Component, IPointerPress, IPointerRelease, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Seconds over which the speed of the finger is measured, so that it is the same on every screen.</summary>
    const double Measured = 0.05;

    readonly EasingUtils.CurveParams _defaultCurve = new()
    {
        Time = 0.8f, Curve = Curves.Type.Quadratic, Direction = Curves.Direction.InOut,
    };

    /// <summary>How many degrees the finger had gone at the end of each of the last frames.</summary>
    readonly Queue<(double At, float Way)> _ways = [];
    CancellationTokenSource? _cancellation = new();
    Quaternion _startingRotation;
    float _angle, _way;
    bool _isDragged;

    public required SceneObject RotatingObject { get; init; }

    /// <summary>Seconds between the turns that the card makes by itself.</summary>
    public float RotateWaitTime { get; init; } = 2;

    /// <summary>How much longer its front stays, for there is something to read on it.</summary>
    public float ReadingTime { get; init; }

    public bool AutoRotate { get; init; } = true;

    public EasingUtils.CurveParams? RotateCurve { get; init; }

    /// <summary>Degrees for a swipe across the whole stage.</summary>
    public float DragRotateSpeedModifier { get; init; } = 360;

    /// <summary>Degrees a second.</summary>
    public float DragMaxSpeed { get; init; } = 1440;

    /// <summary>Degrees a second, lost in each second.</summary>
    public float DragDeceleration { get; init; } = 360;

    public SoundId? CardStartSpinAudioEvent { get; init; } = AudioIds.EVENTS.UI_DECK_CARD_SPIN_LP;

    public SoundId? CardStopSpinAudioEvent { get; init; } = AudioIds.EVENTS.STOP_DECK_CARD_SPIN_LP;

    public SoundId? CardSpinningAudioEvent { get; init; } = AudioIds.EVENTS.UI_DECK_CARD_SPIN;

    /// <summary>Follows the speed, from 0 to 100.</summary>
    public SoundId? SpinSpeed { get; init; } = AudioIds.GAME_PARAMETERS.CARDSPIN;

    /// <summary>How far the card is turned from where it started, from 0 to 360 degrees.</summary>
    public float Angle
    {
        get => _angle;
        private set
        {
            if (_angle > 0 && value < 0 || _angle < 360 && value > 360 || _angle > 180 && value < 180 || _angle < 180 && value > 180)
                this.PostSound(CardSpinningAudioEvent);
            _angle = value - 360 * MathF.Floor(value / 360);
            RotatingObject.Rotation = _startingRotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(_angle));
        }
    }

    public void OnPress(PointerData pointer) => CancelTasks();

    public void OnRelease(PointerData pointer)
    {
        // A click may have caught the card on its edge.
        if (!pointer.IsDragging)
            Rest(0);
    }

    public void OnBeginDrag(PointerData pointer)
    {
        this.PostSound(CardStartSpinAudioEvent);
        CancelTasks();
        (_isDragged, _way) = (true, 0);
        _ways.Clear();
        _ways.Enqueue((Runtime.Time.Now - Runtime.Time.Delta, 0));
    }

    // The way counts, however long the frame was.
    public void OnDrag(PointerData pointer)
    {
        var (way, furthest) = (DragRotateSpeedModifier * pointer.Delta.X / Stage.Width, DragMaxSpeed * Runtime.Time.Delta);
        _way += way;
        Angle += Math.Clamp(way, -furthest, furthest);
    }

    // A finger that rested before it let go leaves the card where it is.
    public void OnEndDrag(PointerData pointer)
    {
        _isDragged = false;
        Rest(MeasureSpeed());
    }

    protected override void Update()
    {
        if (!_isDragged)
            return;
        SetSpinSpeed(Math.Abs(MeasureSpeed()) / DragMaxSpeed * 100);
        _ways.Enqueue((Runtime.Time.Now, _way));
    }

    protected override void Awake() => _startingRotation = RotatingObject.Rotation;

    protected override void Start()
    {
        if (AutoRotate && _cancellation != null)
            TurnByItself(_cancellation.Token).RunOn();
    }

    protected override void OnDestroy() => CancelTasks();

    async Task TurnByItself(CancellationToken cancellation)
    {
        try
        {
            while (true)
            {
                await Runtime.Frames.Delay(RotateWaitTime + (Angle is > 90 and < 270 ? 0 : ReadingTime), cancellation);
                // Not before: nobody wants to hear a card that lies still.
                this.PostSound(CardStartSpinAudioEvent);
                SetSpinSpeed(25);
                var (start, target) = (Angle, (Angle + 180) % 360);
                await EasingUtils.Ease(RotateCurve ?? _defaultCurve, share =>
                    Angle = float.Lerp(start, target, Math.Clamp(share, 0, 1)), cancellation);
                Stop();
            }
        }
        catch (OperationCanceledException)
        {
            // Somebody has taken the card into his hand.
            Stop();
        }
    }

    void Rest(float speed)
    {
        CancelTasks();
        _cancellation = CancellationTokenSource.CreateLinkedTokenSource(Destroyed);
        RotateToStop(speed, _cancellation.Token).RunOn();
    }

    /// <summary>Slows down evenly, and so that the card ends on the side that is nearer to where it would have stopped.</summary>
    async Task RotateToStop(float speed, CancellationToken cancellation)
    {
        // The finger is off, so its speed isn't heard any more; the sides still are as they pass.
        SetSpinSpeed(0);
        var start = Angle;
        var end = start + speed * Math.Abs(speed) / (2 * DragDeceleration);
        // Exactly between both sides it shows the other one: rounding takes even numbers then.
        var way = (MathF.Round(end / 180 + 1) - 1) * 180 - start;
        var (startSpeed, time) = (MathF.Sqrt(Math.Abs(way) * 2 * DragDeceleration), 0f);
        try
        {
            while ((time += Runtime.Time.Delta) < startSpeed / DragDeceleration)
            {
                Turn(start + MathF.Sign(way) * (startSpeed * time - 0.5f * DragDeceleration * time * time));
                await Runtime.Frames.Next(cancellation);
            }
            Turn(start + way);
            Stop();
        }
        catch (OperationCanceledException)
        {
            Stop();
        }
    }

    // The way of a long spin is counted on, the card's angle begins anew with every round.
    void Turn(float angle) => Angle += angle - Angle - 360 * MathF.Round((angle - Angle) / 360);

    /// <summary>Degrees a second.</summary>
    float MeasureSpeed()
    {
        var now = Runtime.Time.Now;
        while (_ways.Count > 1 && now - _ways.Peek().At > Measured + 0.001)
            _ways.Dequeue();
        var (at, way) = _ways.Peek();
        return now > at ? Math.Clamp((float)((_way - way) / (now - at)), -DragMaxSpeed, DragMaxSpeed) : 0;
    }

    void Stop()
    {
        SetSpinSpeed(0);
        // It also ends with the screen that it lies on.
        if (!IsDestroyed)
            this.PostSound(CardStopSpinAudioEvent);
    }

    void SetSpinSpeed(float speed)
    {
        if (SpinSpeed is { } parameter && Object.Scene != null)
            Runtime.Sounds.SetParameter(parameter, speed);
    }

    void CancelTasks()
    {
        _cancellation?.Cancel();
        _cancellation = null;
    }
}

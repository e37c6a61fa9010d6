namespace Fieldmark.Game.Match.Pitch;

/// <summary>The line around whatever can act or be aimed at. It breathes, all of them in step.</summary>
sealed class TargetOutline : Graphic
{
    /// <summary>Longer than from a drop to the next request, or what can be used would blink with every move.</summary>
    public const float LingerSeconds = 1;

    const float FadeSeconds = 0.18f;
    const double BreathSeconds = 1.2;

    readonly Glide _presence;

    public TargetOutline()
    {
        Colour = Palette.Lamp;
        _presence = new Glide(this, share => Object.Active = share > 0);
        this.Hidden();
    }

    public float Radius { get; init; } = PitchLayout.CardRadius;

    public float Line { get; init; } = 9;

    /// <summary>Holds its breath: this is the one that was chosen.</summary>
    public bool IsSteady { get; set; }

    /// <param name="lingers">If it goes, it may be due again in the next state, and stays until that is known.</param>
    public void Show(bool isShown, bool lingers = false)
    {
        if (isShown || !lingers)
            _presence.Set(isShown ? 1 : 0);
        else if (_presence.Target > 0)
            _presence.To(0, FadeSeconds, delay: LingerSeconds).RunOn();
    }

    protected override void Update() =>
        Alpha = _presence.Value * (IsSteady ? 1 : 0.85f + 0.15f * (float)Math.Cos(Runtime.Time.Calm * Math.Tau / BreathSeconds));

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Line, Line);

    protected override void Draw(Painter painter, Vector2 size) =>
        painter.Canvas.DrawRoundRect(0, 0, size.X, size.Y, Radius, Radius, painter.Stroke(Colour, Line));
}

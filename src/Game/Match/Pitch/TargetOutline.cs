namespace Fieldmark.Game.Match.Pitch;

/// <summary>The line around whatever can act or be aimed at. It breathes, all of them in step.</summary>
sealed class TargetOutline : Graphic
{
    const double BreathSeconds = 1.2;

    public TargetOutline() => Colour = Palette.Lamp;

    public float Radius { get; init; } = PitchLayout.CardRadius;

    public float Line { get; init; } = 9;

    /// <summary>Holds its breath: this is the one that was chosen.</summary>
    public bool IsSteady { get; set; }

    protected override void Update() =>
        Alpha = IsSteady ? 1 : 0.85f + 0.15f * (float)Math.Cos(Runtime.Time.Calm * Math.Tau / BreathSeconds);

    protected override SKRect GetBounds() => SKRect.Inflate(Object.Rect, Line, Line);

    protected override void Draw(Painter painter, Vector2 size) =>
        painter.Canvas.DrawRoundRect(0, 0, size.X, size.Y, Radius, Radius, painter.Stroke(Colour, Line));
}

using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The seconds left for an answer, in a ring that runs down. Without a deadline it holds a ball.</summary>
sealed class TimeRing : Graphic
{
    const float Line = 10;

    /// <summary>Each is less than a pixel. While a match waits for its player nothing else moves, and each draws all of it anew.</summary>
    const float Steps = 360;

    readonly TimeRemainingViewModel _timer;
    readonly SceneObject _number, _ball = Icon("soccer-ball", 56, Palette.Quiet).Centred(56, 56);
    float _left;

    public TimeRing()
    {
        Colour = Palette.Lamp;
        var seconds = Text("", Letters.Dela(38), TextAlign.Centre).Centred(70, 50, y: -2);
        (seconds.Wrap, seconds.SmallestScale) = (false, 0.6f);
        _number = seconds.Hidden();
        _timer = this.With(new TimeRemainingViewModel
        {
            TimeText = seconds,
            TimeString = "hud.seconds",
            MaxTimeUnits = UiUtils.TimeUnits.Seconds,
            ProgressBar = left => _left = MathF.Ceiling(left * Steps) / Steps,
        });
        this.Children(_ball, _number);
    }

    public TimeRemainingModel? Model
    {
        set
        {
            _timer.Model = value;
            _number.Active = value?.Deadline != null;
            _ball.Active = !_number.Active;
        }
    }

    /// <summary>Lets the number jump.</summary>
    public void Beat() => this.Play(0.3f, share => _number.Scaled(1 + 0.35f * (1 - Ease.Out(share)))).RunOn();

    protected override void Draw(Painter painter, Vector2 size)
    {
        var ring = SKRect.Inflate(Object.Rect, -Line / 2, -Line / 2);
        painter.Canvas.DrawOval(ring, painter.Fill(Palette.Ink));
        painter.Canvas.DrawOval(ring, painter.Stroke(Palette.Raised, Line));
        // Before the clock starts the arc lies unseen on the ring, so that the driver has learnt it by then.
        var (share, colour) = _left > 0 ? (_left, Colour) : (0.99f, Palette.Raised);
        painter.Canvas.DrawArc(ring, -90, 360 * share, useCenter: false, painter.Stroke(colour, Line, SKStrokeCap.Round));
    }
}

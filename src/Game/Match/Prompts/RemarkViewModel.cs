namespace Fieldmark.Game.Match.Prompts;

/// <summary>
/// A short answer to a press or a drag, beside what it was about. It goes by itself or with the next press, and pointers pass through it.
/// </summary>
public sealed class RemarkViewModel : Component
{
    const float LongestLine = 600, FadeSeconds = 0.15f;
    const double ShortestSeconds = 1.6, SecondsPerLetter = 0.04;

    readonly Label _text = Text("", Letters.Condensed(42, Palette.Ink));
    readonly LayoutElement _line = new();
    readonly TooltipController _bubble;
    readonly Layer _all = new();
    readonly Glide _shown;
    double _end;
    bool _isFirstPress;

    public RemarkViewModel()
    {
        var content = new Row { Padding = new Insets(32, 22), Alignment = new Vector2(0, 0.5f) }.Sized(0, 0)
            .And(new Box { Colour = Palette.Chalk, Radius = 30, Shadow = new Shadow(0, 8, 24, Palette.Shadow) }).Children(_text.And(_line));
        var pointer = new Shape { Path = SKPath.ParseSvgPathData("M0 -2H48L24 32Z"), Colour = Palette.Chalk }.Sized(48, 32);
        _bubble = new TooltipController { Content = content, Pointer = pointer, ShiftBuffer = 56, AutoDeactivate = false };
        _shown = new Glide(this, shown =>
        {
            _all.Alpha = shown;
            _all.Object.Active = shown > 0;
        });
        this.Children(_all.Hidden().Children(_bubble.Children(content, pointer)));
    }

    /// <param name="place">What it points at, on the stage; without it, the remark stands in the middle.</param>
    public void Say(LocTextData text, SKRect? place)
    {
        _all.Object.Active = true;
        _text.LocText = text;
        _line.PreferredWidth = Math.Min(LongestLine, _text.Measure(Axis.Horizontal).Preferred);
        if (place is { } target)
            _bubble.SetPosition(SKRect.Inflate(target, 0, 8), TooltipPositioningType.Auto);
        else
            _bubble.Centre();
        _end = Runtime.Time.Now + ShortestSeconds + SecondsPerLetter * _text.Text.Length;
        _isFirstPress = true;
        _shown.To(1, FadeSeconds).RunOn();
    }

    public void Hide()
    {
        if (_shown.Target > 0)
            _shown.To(0, FadeSeconds).RunOn();
    }

    protected override void Update()
    {
        // The press that it answers may still be held.
        var isTouched = Runtime.Input.Touches > 0;
        _isFirstPress &= isTouched;
        if (Runtime.Time.Now > _end || isTouched && !_isFirstPress)
            Hide();
    }
}

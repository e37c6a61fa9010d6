namespace Fieldmark.Client.Kit;

/// <summary>The body of a button: a face that goes down when it is pressed, and the lip that it sinks into.</summary>
public sealed class ButtonFace : Graphic
{
    const float Depth = 8, LipHeight = 10;

    readonly Glide _press;
    ButtonLook _look;
    Layer? _layer;
    bool _isLit;

    public ButtonFace(ButtonLook look)
    {
        _look = look;
        _press = new Glide(this, Move);
    }

    public ButtonLook Look
    {
        get => _look;
        set
        {
            _look = value;
            LookChanged?.Invoke(value);
        }
    }

    public float Radius { get; init; } = 28;

    /// <summary>What stands on the face and moves with it.</summary>
    public required SceneObject Content { get; init; }

    /// <summary>For whatever stands on the face and takes its colour from the look.</summary>
    public event Action<ButtonLook>? LookChanged;

    protected override void Draw(Painter painter, Vector2 size)
    {
        var down = _press.Value * Depth;
        var face = _isLit ? Art.Inks.Mix(_look.Face, SKColors.White, 0.13f) : _look.Face;
        painter.Canvas.DrawRoundRect(new SKRect(0, down, size.X, size.Y), Radius, Radius, painter.Fill(_look.Lip));
        painter.Canvas.DrawRoundRect(new SKRect(0, down, size.X, size.Y - LipHeight + down), Radius, Radius, painter.Fill(face));
    }

    protected override void Awake()
    {
        if (Object.Get<Widget>() is not { } widget)
            return;
        widget.StateChanged += Show;
        Show(widget.State);
    }

    void Show(WidgetState state)
    {
        _isLit = HoverLook.IsLit(Object.Get<Widget>()!);
        if (state == WidgetState.Off || _layer != null)
            (_layer ??= Object.GetOrAdd<Layer>()).Alpha = state == WidgetState.Off ? 0.45f : 1;
        if (state == WidgetState.Pressed)
            _press.To(1, 0.06f).RunOn();
        else if (_press.Target > 0)
            _press.To(0, 0.12f).RunOn();
    }

    void Move(float press)
    {
        Content.OffsetMin = Content.OffsetMin with { Y = press * Depth };
        Content.OffsetMax = Content.OffsetMax with { Y = press * Depth - LipHeight };
    }
}

using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>Shows the hint of <see cref="ITooltipService"/> as a bubble. It takes the hint with it when its scene goes.</summary>
public sealed class TooltipViewModel : Component, IViewModel<TooltipModel?>
{
    const float LongestLine = 640, FadeSeconds = 0.18f;

    static readonly SKPath Arrow = SKPath.ParseSvgPathData("M0 -2H56L28 40Z");

    readonly Label _text = Text("", Letters.Condensed(44, Palette.Ink));
    readonly LayoutElement _line = new();
    readonly Spotlight _spotlight = new();
    readonly Layer _all = new(), _words = new();
    readonly SceneObject _inputBlocker = new SceneObject("Blocker").Blocking(), _content;
    readonly TooltipController _tooltip;
    readonly Glide _shown, _arrived, _darkness;
    ITooltipService? _service;
    IDisposable? _following;
    LocalizedString _said;
    bool _isCovered;

    public TooltipViewModel()
    {
        _shown = new Glide(this, Fade);
        _arrived = new Glide(this, Arrive);
        _darkness = new Glide(this, darkness => _spotlight.Alpha = darkness);
        CloseButton = Button("common.ok", textSize: 36).Sized(148, 84);
        CloseButton.Clicked += () => Model?.OnClosed?.Invoke();
        // With the button beside the text the bubble is low enough to lie between two rows of the pitch.
        _content = new Row { Spacing = 24, Padding = new Insets(36, 26, 32, 26), Alignment = new Vector2(0, 0.5f) }.Sized(0, 0)
            .And(new Box { Colour = Palette.Chalk, Radius = 32, Shadow = new Shadow(0, 8, 24, Palette.Shadow) })
            .Children(_text.And(_line), CloseButton);
        var pointer = new Shape { Path = Arrow, Colour = Palette.Chalk }.Sized(56, 40);
        _tooltip = new TooltipController
        {
            Content = _content,
            Pointer = pointer,
            ShiftBuffer = 62,
            AutoDeactivate = false,
        };
        this.Children(_all.Hidden().Children(_inputBlocker, _spotlight, _words.Children(_tooltip.Children(_content, pointer))));
    }

    public Button CloseButton { get; }

    /// <summary>What may lie over the things that the player is asked to use. Until it is gone he doesn't see the request.</summary>
    public SceneObject[] Covers { get; init; } = [];

    /// <summary>The bubble, on the stage.</summary>
    public SKRect BubbleRect => _content.StageRect;

    public TooltipModel? Model
    {
        get;
        set
        {
            var isNew = value != field;
            field = value;
            if (isNew)
                Change(value);
            if (value != null)
                Place(value);
        }
    }

    bool IsCovered => Model is { Blocking: false, Target: var target }
        && Array.Exists(Covers, cover => cover.Active && (target == null || !cover.Contains(target)));

    void Initialise(ITooltipService? service) => _service = service;

    protected override void Awake() => _following = this.Bind(_service?.TooltipModel);

    protected override void OnDestroy()
    {
        _following?.Dispose();
        _service?.Reset();
    }

    protected override void LateUpdate()
    {
        if (_isCovered == IsCovered)
            return;
        _isCovered = IsCovered;
        Fade(_shown.Value);
    }

    void Change(TooltipModel? model)
    {
        _all.BlocksPointer = model is { Blocking: true };
        if (model == null)
        {
            // The next hint often follows within a frame or two, and the darkness should not flicker in between.
            _shown.To(0, FadeSeconds, delay: 0.05f).RunOn();
            return;
        }
        // Controls show their hint anew with every model; for the player it simply stays.
        var stays = _all.Object.Active && model.Text == _said && !model.Blocking;
        _said = model.Text;
        // A hint without a target may speak of anything on the stage.
        var darkness = !model.Blocking ? 0 : model.TargetRect == null ? 0.4f : 0.62f;
        _darkness.To(darkness, _all.Object.Active ? FadeSeconds : 0).RunOn();
        _all.Object.Active = true;
        _shown.To(1, FadeSeconds).RunOn();
        _text.LocText = new LocTextData(model.Text, model.LocParams);
        _line.PreferredWidth = Math.Min(LongestLine, _text.Measure(Axis.Horizontal).Preferred);
        CloseButton.Object.Active = model.Blocking;
        if (stays)
            return;
        this.PostSound(AudioIds.EVENTS.POPUP_OPEN);
        _arrived.Set(0);
        _arrived.To(1, 0.25f).RunOn();
    }

    void Place(TooltipModel model)
    {
        (_spotlight.Place, _spotlight.Others) = (model.TargetRect, Array.ConvertAll(model.Bright, static thing => thing.StageRect));
        if (model.TargetRect is { } target)
            _tooltip.SetPosition(SKRect.Inflate(target, 0, Spotlight.Reach + 4), model.PositioningType);
        else
            _tooltip.Centre();
    }

    void Fade(float shown)
    {
        _all.Alpha = _isCovered ? 0 : shown;
        if (shown == 0 && Model == null)
            _all.Hidden();
    }

    void Arrive(float arrived)
    {
        // A double click must not confirm the next hint unread.
        (_words.Alpha, _words.Interactable) = (arrived, arrived == 1);
        _content.Scaled(float.Lerp(0.94f, 1, arrived));
    }
}

using System.Reactive.Disposables;

namespace Fieldmark.Client.Kit;

/// <summary>
/// A panel in front of a screen. It comes in by itself; <see cref="Leave"/> takes it out. Popups that are scenes of their own lie on
/// the navigator's blurred backdrop; one inside a screen brings its own with <see cref="Blurred"/>, answers the back key,
/// and keeps other popups from opening by themselves.
/// </summary>
public sealed class Popup : Component
{
    public const float EnterSeconds = 0.25f, LeaveSeconds = 0.15f;

    const float Width = 920;

    readonly Layer _layer = new();
    readonly SceneObject _panel;
    readonly Glide _shown;
    readonly NotYet _notYet = new();
    BlurBehind? _behind;
    IBackKey? _backKey;
    IPopupGate? _gate;
    IDisposable? _claim;

    /// <summary>With a height the content fills the panel; without one the panel is as high as its content.</summary>
    public Popup(Label title, float? height, params ReadOnlySpan<SceneObject?> content)
    {
        _shown = new Glide(this, Show);
        Title = title;
        Content = new Column { Spacing = 12 }.Named("Content").Children(content);
        BackButton = CloseButton = Controls.CloseButton();
        var head = new SceneObject("Head", title.Fill(new Insets(0, 0, 110, 0))).Tall(100);
        var body = new Column { Spacing = height == null ? 28 : 12, Padding = new Insets(40, 36, 40, 40) }.Children(head, Content);
        if (height == null)
            body.And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize });
        else
            Content.Grow();
        var rings = new GroundRings { Colour = new SKColor(0xff432759), Centre = new Vector2(880, 10), Bands = [(130, 220), (310, 400)] };
        _panel = body.Centred(Width, height ?? 0).Named("Panel").And(_layer).Blocking()
            .And(new Box { Colour = Palette.Panel, Radius = 48, Shadow = new Shadow(0, 30, 80, Palette.Shadow) });
        Ground = new Mask { Radius = 48 }.Children(rings).And(new LayoutElement { Ignore = true });
        _panel.Insert(0, Ground);
        CloseButton.At(Width - 120, 36, 84, 84).And(new LayoutElement { Ignore = true });
        _panel.Add(CloseButton);
        this.And(new PopupAudio()).Blocking().Children(_panel, _notYet);
    }

    public Label Title { get; }

    /// <summary>Lies behind title and content, and is cut to the panel's corners: for a picture from edge to edge.</summary>
    public SceneObject Ground { get; }

    public Column Content { get; }

    public Button CloseButton { get; }

    /// <summary>What the back key presses in a popup inside a screen.</summary>
    public Button BackButton { get; set; }

    /// <summary>It is part of a screen, and not a scene of its own.</summary>
    public bool IsInside => _behind != null;

    /// <summary>Blurs and dims what lies behind.</summary>
    public Popup Blurred()
    {
        _behind = this.With(new BlurBehind());
        return this;
    }

    /// <summary>Ends when the panel is gone; whoever showed it may then unload it. On its way it can't be pressed any more.</summary>
    public Task Leave()
    {
        _layer.Interactable = false;
        return _shown.To(0, LeaveSeconds);
    }

    void Initialise(IBackKey? backKey, IPopupGate? gate) => (_backKey, _gate) = (backKey, gate);

    protected override void OnDisable() => _claim?.Dispose();

    protected override void OnEnable()
    {
        if (_behind != null && _backKey != null && _gate != null)
            _claim = new CompositeDisposable(_backKey.LendBackKey(BackButton), _gate.Hold());
        _layer.Interactable = true;
        _shown.Set(0);
        _shown.To(1, EnterSeconds).RunOn();
    }

    void Show(float shown)
    {
        _layer.Alpha = shown;
        _notYet.Follow(shown);
        if (_behind != null)
            _behind.Alpha = shown;
        _panel.Scale = new Vector3(float.Lerp(0.94f, 1, shown));
    }
}

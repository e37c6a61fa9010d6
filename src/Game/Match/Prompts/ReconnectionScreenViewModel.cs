using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Covers the match while its line is down. The ball rolls for as long as it is shown.</summary>
public sealed class ReconnectionScreenViewModel : Component, IViewModel<ReconnectionScreenModel?>
{
    const float DegreesASecond = 150;

    /// <summary>The way out lies where the hand was, and gives the match up: a click that was meant for a card must not find it.</summary>
    const double SecondsBeforeCancel = 2;

    readonly Button _cancel;
    readonly SceneObject _arc = new CustomGraphic(DrawArc) { Margin = 8 }.At(188, 408, 704, 704);
    double _shownSince;
    bool _isTurning;

    public ReconnectionScreenViewModel()
    {
        _cancel = Button("prompts.reconnecting.leave", ButtonLook.Raised).At(290, 1540, 500, 116);
        _cancel.Clicked += () => Model?.CancelClicked?.Invoke();
        this.Hidden().And(new BlurBehind { Brightness = 0.34f }).Blocking().Children(
            RingsAround(new Vector2(540, 760), 430, 232, [Palette.Panel, Palette.Raised, Palette.Line]),
            _arc,
            new LoadingBall(150).At(390, 610, 300, 300),
            Text("prompts.reconnecting.title", Letters.Dela(76), TextAlign.Centre).At(40, 1240, 1000, 96),
            Text("prompts.reconnecting.text", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).At(40, 1340, 1000, 56),
            _cancel);
    }

    public ReconnectionScreenModel? Model { get; set; }

    /// <summary>Lets the arc circle from its beginning, or stop.</summary>
    public void ShowAnimation(bool shouldShowAnimation) => (_arc.Angle, _isTurning) = (0, shouldShowAnimation);

    protected override void OnEnable() => (_shownSince, _cancel.Interactable) = (Runtime.Time.Now, false);

    protected override void Update()
    {
        if (_isTurning)
            _arc.Angle += DegreesASecond * Runtime.Time.Delta;
        _cancel.Interactable = Runtime.Time.Now >= _shownSince + SecondsBeforeCancel;
    }

    static void DrawArc(Painter painter, Vector2 size)
    {
        var line = painter.Stroke(Palette.Lamp, 16, SKStrokeCap.Round);
        painter.Canvas.DrawArc(SKRect.Create(size.X, size.Y), -145, 110, useCenter: false, line);
    }
}

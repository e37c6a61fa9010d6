/*
 * Shows one of two faces of the same request: a line of text above the hand, or a large drop area
 * once a card is held. Both are built in the constructor and faded separately, with IsHolding
 * choosing between them. The drop area here is a picture; the drop itself is received by
 * DiscardZoneViewModel, whose Place it shares.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>
/// Says above the hand that a card has to go, and leaves the pitch to be looked at. Once the player has taken up a card it shows where to
/// drop it; <see cref="DiscardZoneViewModel"/> takes it.
/// </summary>
public sealed class DiscardSelectionViewModel : ModelView<DiscardSelectionModel>
{
    /// <summary>
    /// Round caps lengthen a dash by half the stroke at either end: with a stroke of 14, a dash of
    /// 44 looks 58 long and the gap of 37.4 looks 23.4.
    /// </summary>
    static readonly SKPathEffect Dashes = SKPathEffect.CreateDash([44, 37.4f], 0);

    readonly Label _title = Text("", Letters.Dela(72), TextAlign.Centre);
    readonly Label _how = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Label _request = Text("", Letters.Bold(38, Palette.Lamp)), _hint = Text("", Letters.Condensed(36));
    readonly Fade _root = new(), _line = new();

    public DiscardSelectionViewModel()
    {
        SkipButton = Button("prompts.discard.skip", ButtonLook.Raised, textSize: 32).Sized(240, 60);
        SkipButton.Clicked += () => Model?.SkipClicked?.Invoke();
        _title.Wrap = false;
        // Taken from the drop target rather than repeated, so that what is drawn and what takes
        // the card cannot drift apart.
        var zone = DiscardZoneViewModel.Place;
        this.Children(_root.Children(
            new Box { Colour = Palette.Ink.WithAlpha(153) },
            new Box { Colour = Palette.Ink.WithAlpha(237), Radius = 60 }.At(zone.Left, zone.Top, zone.Width, zone.Height).Children(
                new CustomGraphic(DrawDashes) { Margin = 8 },
                RingsAround(new Vector2(390, 200), 164, 122, [Palette.Panel, Palette.Raised]),
                Icon("recycle", 170, Palette.Lamp).At(305, 115, 170, 170),
                _title.At(30, 410, 720, 90),
                _how.At(30, 508, 720, 54)).Blocking()),
            _line.Children(new Row { Spacing = 20, Alignment = new Vector2(0, 0.5f) }.At(106, 1340, 944, 60)
                .Children(_request, _hint, SkipButton)));
    }

    public Button SkipButton { get; }

    protected override void Show(DiscardSelectionModel model)
    {
        // At most one of the two is shown, and neither when Show is false. Taking up the card
        // therefore crosses from the line to the drop area. Both are set before the return below,
        // so a finished request fades out with its last texts.
        _root.IsShown = model is { Show: true, IsHolding: true };
        _line.IsShown = model is { Show: true, IsHolding: false };
        if (!model.Show)
            return;
        _request.LocText = new(model.Optional ? "prompts.discard.may" : "prompts.discard.title", model.Remaining);
        _hint.LocText = new("prompts.discard.where", model.Remaining);
        _title.LocText = new("prompts.discard.title", model.Remaining);
        _how.LocText = new("prompts.discard.how", model.Remaining);
        SkipButton.Object.Active = model.Optional;
    }

    static void DrawDashes(Painter painter, Vector2 size)
    {
        // The dash is put on a clone, which is disposed here, so the paint that Stroke handed out
        // is left without one. Dashes itself is shared between calls and must outlive the clone.
        using var line = painter.Stroke(Palette.Lamp, 14, SKStrokeCap.Round).Clone();
        line.PathEffect = Dashes;
        painter.Canvas.DrawRoundRect(0, 0, size.X, size.Y, 60, 60, line);
    }
}

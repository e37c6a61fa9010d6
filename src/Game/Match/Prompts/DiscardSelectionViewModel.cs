using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Dims the pitch and shows where to drop a card. <see cref="DiscardZoneViewModel"/> takes it.</summary>
public sealed class DiscardSelectionViewModel : ModelView<DiscardSelectionModel>
{
    static readonly SKPathEffect Dashes = SKPathEffect.CreateDash([44, 37.4f], 0);

    readonly Label _title = Text("", Letters.Dela(72), TextAlign.Centre);
    readonly Label _how = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Fade _root = new();

    public DiscardSelectionViewModel()
    {
        SkipButton = Button("prompts.discard.skip", ButtonLook.Raised).At(350, 960, 380, 108);
        SkipButton.Clicked += () => Model?.SkipClicked?.Invoke();
        _title.Wrap = false;
        var zone = DiscardZoneViewModel.Place;
        this.Children(_root.Children(
            new Box { Colour = Palette.Ink.WithAlpha(153) },
            new Box { Colour = Palette.Ink.WithAlpha(237), Radius = 60 }.At(zone.Left, zone.Top, zone.Width, zone.Height).Children(
                new CustomGraphic(DrawDashes) { Margin = 8 },
                RingsAround(new Vector2(390, 200), 164, 122, [Palette.Panel, Palette.Raised]),
                Icon("recycle", 170, Palette.Lamp).At(305, 115, 170, 170),
                _title.At(30, 410, 720, 90),
                _how.At(30, 508, 720, 54)).Blocking(),
            SkipButton));
    }

    public Button SkipButton { get; }

    protected override void Show(DiscardSelectionModel model)
    {
        _root.IsShown = model.Show;
        if (!model.Show)
            return;
        _title.LocText = new("prompts.discard.title", model.Remaining);
        _how.LocText = new("prompts.discard.how", model.Remaining);
        SkipButton.Object.Active = model.Optional;
    }

    static void DrawDashes(Painter painter, Vector2 size)
    {
        using var line = painter.Stroke(Palette.Lamp, 14, SKStrokeCap.Round).Clone();
        line.PathEffect = Dashes;
        painter.Canvas.DrawRoundRect(0, 0, size.X, size.Y, 60, 60, line);
    }
}

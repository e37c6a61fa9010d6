namespace Fieldmark.Game.Trading.Pieces;

/// <summary>A main button whose words end in a price.</summary>
public sealed class PriceButton : Component
{
    readonly Label _label = Plain("", Letters.Dela(56, Palette.Ink));
    readonly SceneObject _coin = CoinMark(56);
    readonly SceneObject _waiting = new LoadingBall(30);

    public PriceButton()
    {
        _label.Wrap = false;
        var line = new Row { Spacing = 20, Padding = new Insets(30, 0), Alignment = new Vector2(0.5f) };
        this.Children(Button = Pressable(ButtonLook.Main, line.Children(_waiting.Hidden(), _label, _coin)));
    }

    public Button Button { get; }

    /// <summary>A coin drawn in ink, for bright ground on which a golden one would be lost.</summary>
    public static SceneObject CoinMark(float size) => new CustomGraphic(static (painter, size) =>
    {
        painter.Canvas.DrawCircle(size.X / 2, size.Y / 2, size.X * 0.42f, painter.Stroke(Palette.Ink, size.X * 0.14f));
        painter.Canvas.DrawCircle(size.X / 2, size.Y / 2, size.X * 0.16f, painter.Fill(Palette.Ink));
    }).Sized(size, size);

    /// <param name="price">None for words that stand alone.</param>
    public void Show(LocalizedString words, Price? price, bool isOn, bool isWaiting = false)
    {
        _label.LocText = new(words, price?.Text ?? "");
        _coin.Active = price != null;
        _waiting.Active = isWaiting;
        Button.Interactable = isOn;
    }
}

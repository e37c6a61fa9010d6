/*
 * Builds a button with a loading ball, a label and a coin in one row; each call of Show sets
 * words, price and state together.
 */
namespace Fieldmark.Game.Trading.Pieces;

/// <summary>A main button whose words end in a price.</summary>
public sealed class PriceButton : Component
{
    readonly Label _label = Text("", Letters.Dela(56, Palette.Ink));
    readonly SceneObject _coin = CoinMark(56);
    readonly SceneObject _waiting = new LoadingBall(30);

    public PriceButton()
    {
        _label.Wrap = false;
        var line = new Row { Spacing = 20, Padding = new Insets(30, 0), Alignment = new Vector2(0.5f) };
        this.Children(Button = Pressable(ButtonLook.Main, line.Children(_waiting.Hidden(), _label, _coin)));
    }

    public Button Button { get; }

    /// <param name="price">None for words that stand alone.</param>
    public void Show(LocalizedString words, Price? price, bool isOn, bool isWaiting = false)
    {
        _label.LocText = new(words, price?.Text ?? "");
        _coin.Active = price != null;
        _waiting.Active = isWaiting;
        // Waiting doesn't switch the button off by itself; the caller must pass isOn as false for
        // that.
        Button.Interactable = isOn;
    }
}

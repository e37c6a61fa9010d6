/*
 * Draws a price on a button. The constructor builds the parts for every case once, and Show then
 * only switches them on or off and fills them from the model. A press goes to the action of the
 * model that is current at that moment.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A price with its button. What the price is in stands behind it, drawn in ink: a golden coin would be lost there.</summary>
public sealed class StoreCostViewModel : ModelView<StoreCostModel>
{
    readonly Label _costText;
    readonly SceneObject _waiting, _coin, _otherCurrency;
    readonly DownloadedTexture _currencyImage = new();

    /// <param name="sign">Stands before the words.</param>
    public StoreCostViewModel(float textSize = 46, ButtonLook? look = null, SceneObject? sign = null)
    {
        _costText = Text("", Letters.Dela(textSize, Palette.Ink), TextAlign.Centre);
        (_costText.Wrap, _costText.SmallestScale) = (false, 0.6f);
        _waiting = new LoadingBall(textSize * 0.54f).Hidden();
        _coin = CoinMark(textSize);
        _otherCurrency = new Box { Colour = Palette.Ink, Radius = 32 }.Sized(64, 64).Children(_currencyImage.Centred(52, 52));
        var face = new Row { Spacing = textSize * 0.3f, Padding = new Insets(textSize * 0.45f, 0), Alignment = new Vector2(0.5f) };
        // The row's order is what the player reads: waiting ball, sign, words, then the currency.
        BuyButton = Pressable(look ?? ButtonLook.Main, face.Children(_waiting, sign, _costText, _coin, _otherCurrency));
        this.Children(BuyButton);
    }

    public Button BuyButton { get; }

    protected override void Awake() => BuyButton.Clicked += () => Model?.OnBuyPressed?.Invoke();

    protected override void Show(StoreCostModel model)
    {
        // Free wins over the rest: words, amount and currency of the model are then not shown.
        _costText.LocText = model.IsFree ? "store.free" : new LocTextData(model.Words, model.AmountString);
        _coin.Active = !model.IsFree && model.CurrencyId == CurrencyCodes.Gold;
        // At most one mark is on: gold has the coin, another currency its picture, and null, which
        // means money, has neither.
        _otherCurrency.Active = !model.IsFree && model.CurrencyId != null && model.CurrencyId != CurrencyCodes.Gold;
        // Reads the line above, so the order matters. Null is passed when the picture is hidden.
        _currencyImage.SetAsset(_otherCurrency.Active ? model.CurrencyId : null, AssetType.Currency);
        _waiting.Active = model.IsWaiting;
        BuyButton.Interactable = model.CanBuy;
    }
}

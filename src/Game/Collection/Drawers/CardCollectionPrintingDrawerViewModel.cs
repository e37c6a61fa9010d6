/*
 * Shows the print basket as a strip of cards, with its count, its price and buttons for checkout,
 * earlier orders and help. The constructor wires the buttons once to whatever model is current,
 * and UpdateLayout derives the rest from the basket's copies, its price and its two flags.
 */
using Fieldmark.Client.Ui.Drawers;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The cards of the print basket, and the ways to the checkout and to earlier orders.</summary>
public sealed class CardCollectionPrintingDrawerViewModel : CardCollectionDrawerViewModel<CardCollectionPrintingDrawerModel>
{
    readonly CardStrip _cards = new();
    readonly Label _basketCountText = DrawerParts.Remark(), _amountText = Plain("", Letters.Dela(50, Palette.Ink));
    readonly Label _emptyText = Text("print.emptyBasket", Letters.Condensed(36, Palette.Quiet));
    readonly Button _basketButton;

    public CardCollectionPrintingDrawerViewModel() : base(DrawerParts.Height)
    {
        _amountText.Wrap = _basketCountText.Wrap = false;
        var price = new Row { Spacing = 16, Padding = new Insets(20, 0), Alignment = new Vector2(0.5f) };
        _basketButton = Pressable(ButtonLook.Main, price.Children(_amountText, Icon("arrow-right", 46, Palette.Ink))).Named("Basket");
        Content.Children(
            DrawerParts.Heading("print.drawer", _basketCountText),
            DrawerParts.InfoButton().Out(out var info),
            _emptyText.At(32, 132, 560, 200),
            _cards.At(0, 122, 624, 214),
            Button("print.orders", ButtonLook.RaisedOnPanel, 38, "clock").At(640, 128, 408, 92).Out(out var history),
            _basketButton.At(640, 236, 408, 128));
        info.Clicked += () => Model?.OnInfoPressed?.Invoke();
        history.Clicked += () => Model?.OnOrderHistoryPressed?.Invoke();
        _basketButton.Clicked += () => Model?.OnBasketPressed?.Invoke();
    }

    protected override void UpdateLayout(CardCollectionPrintingDrawerModel model)
    {
        var isEmpty = model.BasketCount == 0;
        // The drawer itself serves as the list's identity. It stays the same from model to model,
        // so cards added or removed are seen to move once the strip is live.
        _cards.Show(this, model.Cards);
        _emptyText.Object.Active = isEmpty;
        _amountText.Text = model.AmountString ?? "…";
        // An empty basket can't be taken to the checkout, but a missing price doesn't lock the
        // button.
        _basketButton.Interactable = !isEmpty;
        _basketCountText.Object.Active = !isEmpty;
        _basketCountText.Colour = model.HasFailed ? Palette.Error : Palette.Quiet;
        // A failed price comes before a full basket, so a basket that is both says
        // "print.noPrice". The copies are passed along in all three cases.
        _basketCountText.LocText = new(model.HasFailed ? "print.noPrice" : model.IsFull ? "print.full" : "print.count", model.BasketCount);
    }
}

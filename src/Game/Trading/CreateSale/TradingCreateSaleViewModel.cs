/*
 * Shows the sale form and redraws it from each model. A typed price goes out through the input
 * field's model to the loader, which works out new terms and sends back a model, so the fee, the
 * profit and the button follow the typing. The chosen duration takes another way: the selector
 * holds it, the loader is only told of it, and it is read when the sale is confirmed.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.CreateSale;

/// <summary>Lets the player name a price and a time for a copy, and reckons with every digit what would be left for him.</summary>
public sealed class TradingCreateSaleViewModel : ModelView<TradingCreateSaleModel>
{
    /// <summary>
    /// Six digits end at 999,999, well within an int.
    /// </summary>
    const int LongestPrice = 6;
    /// <summary>
    /// Indexed by the selector's position, so it must keep the order and number of the labels in
    /// _duration: position 2 is 7 days.
    /// </summary>
    static readonly int[] Days = [1, 3, 7];

    readonly TopBarViewModel _topBar = new();
    readonly TradedCopyViewModel _copy = new(360);
    readonly FormattedInputFieldViewModel _price = new(ContentType.Integer, Letters.Dela(76, Palette.Ink));
    readonly DownloadedSprite _coin = new();
    readonly PriceRow _fee = new("trading.fee", 48), _profit = new("trading.profit", 72, isSum: true);
    readonly Label _minimum = Text("", Letters.Condensed(40, Palette.Error));
    readonly PriceHistoryViewModel _priceHistoryCards = new(150);
    readonly Selector _duration = new(["trading.create.oneDay", "trading.create.threeDays", "trading.create.sevenDays"], 44);
    readonly Button _help = IconButton("info", ButtonLook.RaisedOnPanel, 44).Named("Sale help");
    readonly StoreCostViewModel _create = new(56);
    /// <summary>
    /// Holds fee and profit. It overlaps _minimum, and Show activates one or the other.
    /// </summary>
    readonly SceneObject _reckoning;
    readonly Popup _popup;

    public TradingCreateSaleViewModel()
    {
        var field = _price.InputField.Children(_coin.Centred(72, 72, 0, 0.5f, 62));
        field.MaxLength = LongestPrice;
        field.Object.Get<Box>()!.Colour = Palette.Chalk;
        field.Selection!.Get<Box>()!.Colour = Palette.Lamp;
        field.Label.Object.Parent!.Fill(new Insets(112, 0, 16, 0));
        _minimum.VerticalAlign = 0;
        _reckoning = new Column { Spacing = 4 }.Children(_fee, Perforation().Tall(12), _profit);
        _popup = Popup("trading.tabs.sell",
            new SceneObject("Terms",
                _copy.At(0, 0, 360, 594),
                Labelled("trading.create.price", _price, 150).At(410, 0, 430, 196),
                _reckoning.At(410, 220, 430, 200),
                _minimum.At(410, 228, 430, 160)).Tall(620),
            Labelled("trading.history.title", _priceHistoryCards, _priceHistoryCards.Height),
            Gap(24),
            Labelled("trading.create.duration", _duration, 112),
            Gap(16),
            SideBySide(24).Tall(96).Children(
                _help.Sized(84, 84), Text("trading.create.note", Letters.Condensed(36, Palette.Quiet)).Wide(732)),
            Gap(8),
            _create.Tall(136));
        this.Children(_popup.Closable(), _topBar.At(500, 46, 548, 80));
    }

    /// <summary>
    /// The handlers look up Model at each press, so they use the actions of the latest one and do
    /// nothing without a model.
    /// </summary>
    protected override void Awake()
    {
        _help.Clicked += () => Model?.OnHelpPressed?.Invoke();
        // The model's duration is a position in Days, not a number of days. It is read only here,
        // so later models don't move the player's choice, and setting it silently reports no
        // change back.
        _duration.SetWithoutNotify(Model?.Duration ?? 0);
        _duration.Changed += duration => Model?.OnDurationChosen?.Invoke(duration);
    }

    protected override void Show(TradingCreateSaleModel model)
    {
        var terms = model.Terms;
        _topBar.Model = model.TopBarModel;
        _copy.Model = model.Copy;
        _priceHistoryCards.Model = model.PriceHistoryModel;
        _popup.Title.LocText = new("trading.create.title", model.Copy.Card?.SecondName);
        _coin.SetAsset(CurrencyCodes.Gold, AssetType.Currency);

        _price.Model = model.InstantBuyPriceInputFieldModel;
        // A price below the minimum stays in the field but looks faded, so the player can go on
        // typing: on the way to 45, the 4 alone may be too low.
        _price.Colour = terms.MinimumPriceReached ? Palette.Ink : Palette.WeakenedOnChalk;
        _reckoning.Active = terms.MinimumPriceReached;
        // The fee is negated to read as a deduction: a price of 45 shows -6 and then 39.
        _fee.Model = new(-terms.Fee, CurrencyCodes.Gold);
        _profit.Model = new(terms.Profit, CurrencyCodes.Gold);
        _minimum.Object.Active = !terms.MinimumPriceReached;
        _minimum.LocText = new("trading.create.minimum", terms.MinimumPrice);
        // The days are looked up at the press, so a duration chosen after this model was shown
        // still counts. The button is blocked both below the minimum and while an order is on its
        // way, but it looks busy only in the second case.
        _create.Model = new("", () => model.OnCreateOfferPressed?.Invoke(Days[_duration.Selected]))
        {
            Words = "trading.create.confirm",
            CanBuy = model.SellingEnabled && terms.MinimumPriceReached,
            IsWaiting = !model.SellingEnabled,
        };
    }
}

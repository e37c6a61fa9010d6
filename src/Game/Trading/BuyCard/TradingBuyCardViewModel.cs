/*
 * Lays out the dialog once and then redraws it from each model. The state and the missing amount
 * decide together what the bottom panel shows: the price button, the same button waiting or
 * disabled, the sign that the card is bought, or a line on what is missing. The score is the
 * exception, as the loader drives it directly.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Score;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>An offer with its seller, and the button that takes it.</summary>
public sealed class TradingBuyCardViewModel : ModelView<TradingBuyCardModel>
{
    readonly TopBarViewModel _topBar = new(atLeft: true);
    readonly TradedCopyViewModel _copy = new(620, withCardBehind: true);
    readonly PlayerNameplateViewModel _seller = new();
    readonly TradingBuyCardDrawerViewModel _drawer = new();
    readonly StoreCostViewModel _buy = new(56);
    readonly SceneObject _bought = new Row { Spacing = 24, Alignment = new Vector2(0.5f) }.And(new Box { Colour = Palette.Go, Radius = 28 })
        .Children(Icon("check-circle", 64, Palette.Ink), Text("trading.buy.bought", Letters.Dela(56, Palette.Ink)));

    readonly Label _whyNot = Text("", Letters.Condensed(36, Palette.Error), TextAlign.Centre);

    /// <summary>
    /// The panel is added after the drawer, so that the drawer comes out from behind it. The button
    /// and the bought sign share one place, and Show keeps just one of them active.
    /// </summary>
    public TradingBuyCardViewModel() => this.Blocking().Children(
        _topBar.At(40, 40, 548, 80),
        CloseButton().And(new NavigationButton()).At(956, 38, 84, 84),
        _copy.At(0, 180, Stage.Width, 960),
        _seller.At(80, 1200, 920, 158),
        CollectionValue.At(365, 1406, 350, 96).Hidden(),
        _drawer,
        new Box { Colour = Palette.Panel }.At(0, 1660, Stage.Width, 260).Blocking()
            .Children(_buy.At(40, 10, 1000, 150), _bought.At(40, 10, 1000, 150), _whyNot.At(40, 172, 1000, 56)));

    /// <summary>Comes out when the bought card is new to the collection.</summary>
    public GachaScreenCollectionValueViewModel CollectionValue { get; } = new();

    protected override void Show(TradingBuyCardModel model)
    {
        _topBar.Model = model.TopBarModel;
        _copy.Model = model.Copy;
        _seller.Model = model.SellerPlayerNameplateModel;
        _drawer.TransitionToModel(model.TradingBuyCardDrawerModel).RunOn();

        var isOpen = model.State == PurchaseState.Open;
        // An offer that is gone loses its price and its action. Otherwise the button can be
        // pressed only while Open with nothing missing, and it waits once the purchase has begun.
        _buy.Model = model.State == PurchaseState.Gone
            ? new("", OnBuyPressed: null) { Words = "trading.buy.gone", CanBuy = false }
            : model.InstantBuyPrice.With("trading.buy.confirm", model.OnInstantBuyPressed) with
            {
                CanBuy = isOpen && model.Missing == 0, IsWaiting = !isOpen,
            };
        _bought.Active = model.State == PurchaseState.Bought;
        _buy.Object.Active = !_bought.Active;
        // Only an open offer may complain. Buying for 500 out of 600 leaves 100, and the next
        // model would then report 400 missing for a card the player already owns.
        _whyNot.Object.Active = isOpen && model.Missing > 0;
        _whyNot.LocText = new("trading.missing", model.Missing);
    }
}

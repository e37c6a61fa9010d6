/*
 * Shows the price history in a drawer whose whole top strip is a button. A press changes nothing
 * here: it calls the model's action, and the drawer moves when a new model arrives with the other
 * value of Show.
 */
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>Recent prices, which slide out from behind the button that buys.</summary>
public sealed class TradingBuyCardDrawerViewModel : CardCollectionDrawerViewModel<TradingBuyCardDrawerModel>
{
    readonly PriceHistoryViewModel _priceHistoryCards = new(190);
    readonly Shape _caret = Icon("caret-up", 40, Palette.Quiet);

    public TradingBuyCardDrawerViewModel() : base(740, hiddenHeight: 370)
    {
        var toggle = new Button().And(new ButtonAudio()).And(new PressLook { Pressed = 0.98f });
        toggle.Clicked += () => Model?.OnPriceHistoryPressed();
        Content.Children(
            toggle.At(0, 0, Stage.Width, 110).Children(
                Text("trading.history.title", Letters.Condensed(40, Palette.Quiet)).Fill(new Insets(40, 8, 120, 0)),
                _caret.Centred(40, 40, 1, 0.5f, -62, 4)),
            _priceHistoryCards.At(40, 160, 1000, _priceHistoryCards.Height));
    }

    protected override void UpdateLayout(TradingBuyCardDrawerModel model)
    {
        // Null until the history has been asked for and has arrived, so the cards must cope with
        // having no model.
        _priceHistoryCards.Model = model.PriceHistoryCardContainerModel;
        // The caret points up while the drawer is closed and down while it is open.
        _caret.Turned(model.Show == true ? 180 : 0);
    }
}

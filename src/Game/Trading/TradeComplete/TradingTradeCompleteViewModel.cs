/*
 * Celebrates a sale: the constructor lays the dialog out, Show fills in the model, and OnEnable
 * starts the sound and the entrance. The entrance is a single number that _entrance drives through
 * Enter, which grows the rings and the card together.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.TradeComplete;

/// <summary>The sold card on green rings, who bought it, and what is left of the price.</summary>
public sealed class TradingTradeCompleteViewModel : ModelView<TradingTradeCompleteModel>
{
    static readonly SKColor[] Greens = [new(0xff0f5f50), new(0xff147a66), new(0xff1c9a7d), new(0xff2db893), new(0xff5fdcb2)];

    readonly TopBarViewModel _topBar = new();
    readonly TradedCopyViewModel _copy = new(460);
    readonly PlayerNameplateViewModel _buyer = new();
    readonly PriceRow _price = new("trading.sold.price", 60), _fee = new("trading.fee", 60);
    readonly PriceRow _gain = new("trading.profit", 104, isSum: true);
    readonly Rings _rings = RingsAround(new Vector2(540, 620), 870, 350, Greens);
    readonly Glide _entrance;

    public TradingTradeCompleteViewModel()
    {
        _entrance = new Glide(this, Enter);
        this.Blocking().And(new Box { Colour = Greens[0] }).And(new Mask()).Children(
            _rings,
            Text("trading.sold.title", Letters.Dela(104)).At(40, 36, 720, 130),
            _topBar.At(500, 46, 548, 80),
            _copy.At(0, 206, Stage.Width, 736),
            new Hill().At(0, 1090, Stage.Width, 830),
            _buyer.At(80, 1104, 920, 158),
            new Column().At(110, 1296, 860, 340).Children(_price, _fee, Perforation().Tall(28), _gain),
            Button("trading.sold.close", textSize: 52).And(new NavigationButton()).At(40, 1744, 1000, 128));
    }

    protected override void OnEnable()
    {
        this.PostSound("COINS");
        // Going back to 0 first makes the entrance play again whenever the dialog is enabled.
        _entrance.Set(0);
        _entrance.To(1, 0.5f, Ease.Spring).RunOn();
    }

    protected override void Show(TradingTradeCompleteModel model)
    {
        _topBar.Model = model.TopBarModel;
        _copy.Model = model.Copy;
        _buyer.Model = model.BuyerPlayerNameplateModel;
        _price.Model = model.SellPrice;
        // The fee comes as the amount taken and is negated to read as a deduction: 6 becomes -6.
        _fee.Model = -model.TransactionFee;
        _gain.Model = model.GainAmount;
    }

    /// <summary>
    /// At 0 the rings stand at 0.5 and the card at 0.7, at 1 both are at full size. float.Lerp
    /// doesn't clamp, so if the spring overshoots to 1.1 they reach 1.05 and 1.03.
    /// </summary>
    void Enter(float part)
    {
        _rings.Growth = float.Lerp(0.5f, 1, part);
        _copy.Scaled(float.Lerp(0.7f, 1, part));
    }
}

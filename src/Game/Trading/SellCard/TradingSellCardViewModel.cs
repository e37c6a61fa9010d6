/*
 * Lays out the dialog of an own order once, in the constructor, and lets Show hand each part of
 * the model to the view that draws it. The one choice made here hangs on CanCancelOffer, which
 * opens or bars the cancel button and picks the note below it.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.SellCard;

/// <summary>An order of the player's, and the button that takes it back.</summary>
public sealed class TradingSellCardViewModel : ModelView<TradingSellCardModel>
{
    readonly TopBarViewModel _topBar = new(atLeft: true);
    readonly TradedCopyViewModel _copy = new(620, withCardBehind: true);
    readonly PriceRow _price = new("trading.create.price", 60);
    readonly TimeRemainingViewModel _timeRemaining;
    readonly StoreCostViewModel _cancel = new(56);
    readonly Label _note = Text("", Letters.Condensed(36), TextAlign.Centre);

    public TradingSellCardViewModel()
    {
        // The same label is placed in the panel and given to _timeRemaining, which writes the time
        // into it.
        var time = Plain("", Letters.Figures(52), TextAlign.Right);
        _timeRemaining = new() { TimeText = time, MaxTimeUnits = UiUtils.TimeUnits.Days, ExpiredString = "trading.time.over" };
        // Places within the panel count from its corner, so the cancel button lies at 1360 + 310 =
        // 1670 on the stage.
        this.Blocking().Children(
            _topBar.At(40, 40, 548, 80),
            CloseButton().And(new NavigationButton()).At(956, 38, 84, 84),
            _copy.At(0, 220, Stage.Width, 960),
            Panel(48).At(0, 1360, Stage.Width, 620).Children(
                _price.At(64, 52, 952, 84),
                Perforation().At(64, 146, 952, 12),
                Text("trading.own.timeLeft", Letters.Condensed(40, Palette.Quiet)).At(64, 168, 440, 84),
                time.And(_timeRemaining).At(516, 168, 500, 84),
                _cancel.At(40, 310, 1000, 150),
                _note.At(40, 472, 1000, 56)));
    }

    protected override void Show(TradingSellCardModel model)
    {
        _topBar.Model = model.TopBarModel;
        _copy.Model = model.Copy;
        _price.Model = model.InstantBuyPrice;
        _timeRemaining.Model = model.TimeRemainingModel;
        // With 20 missing, the button gets CanBuy false and the note names the 20 in the error
        // colour; with 0 the usual note stands there in the quiet one.
        _cancel.Model = model.CancelOfferPrice.With("trading.own.cancel", model.OnCancelPressed) with { CanBuy = model.CanCancelOffer };
        _note.LocText = model.CanCancelOffer ? "trading.own.note" : new LocTextData("trading.missing", model.Missing);
        _note.Colour = model.CanCancelOffer ? Palette.Quiet : Palette.Error;
    }
}

/*
 * Draws one market tile in two steps. The constructor takes the widths and the mode and settles
 * the height and the parts that stay put. Show then fills in a model and places the face, the
 * price pill and the printable mark, which depend on price, time and width. The constructor's mode
 * has to match that of the models, since height and pressable area follow the one and the placing
 * follows the other.
 */
using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>A tile of the market: a card, and below it either its price and the time left, or the button that sells it.</summary>
public sealed class TradingCardViewModel : ModelView<TradingCardModel>
{
    /// <summary>In narrower tiles the mark of a printable copy isn't part of the price, which needs all the room below the card.</summary>
    const float SmallestWithMarkBeside = 240;

    /// <summary>The same goes for high prices.</summary>
    const int HighestWithMarkBeside = 9_999;

    const float PillHeight = 60, PillGap = 6, ButtonHeight = 84, ButtonGap = 14, TimeWidth = 122;

    readonly FullCardViewModel _face = new();
    readonly Button _cardButton = new(), _sellButton = Button("trading.transferList.sell", ButtonLook.Chalk, 36);
    readonly CardPrintableIndicatorViewModel _printable = new();
    readonly Label _price = Plain("", Letters.Figures(48, Palette.Ink));
    readonly Label _copyCount = Plain("", Letters.Figures(42, Palette.Ink), TextAlign.Centre);
    readonly Box _counter = new() { Colour = SKColors.White, Radius = 22, Edge = 6, EdgeColour = Palette.Ink };
    readonly Row _pill = new() { Spacing = 8, Alignment = new Vector2(0.5f) };
    readonly TimeRemainingViewModel _timeRemaining;
    readonly float _width, _faceWidth, _cardHeight, _belowCrest;

    /// <param name="cardWidth">Where the price is what matters, a smaller card than the tile has room for.</param>
    public TradingCardViewModel(float width, TradingCardMode mode, float? cardWidth = null)
    {
        (_width, _faceWidth) = (width, cardWidth ?? width);
        var height = HeightOf(_faceWidth, mode);
        (_cardHeight, _belowCrest) = (Art.CardLayout.HeightAt(_faceWidth), Art.CardLayout.BelowCrestAt(_faceWidth));
        var time = Text("", Letters.Figures(34));
        _price.Wrap = _copyCount.Wrap = time.Wrap = false;
        _price.SmallestScale = 0.6f;
        _timeRemaining = new TimeRemainingViewModel
        {
            TimeText = time,
            MaxTimeUnits = UiUtils.TimeUnits.Days,
            TimeFormatStrings = ["trading.time.days", "trading.time.hours", "trading.time.minutes"],
            ExpiredString = "trading.time.over",
        };
        _cardButton.And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_SELECT }).And(new PressLook());
        // In a listing the card button reaches down over the price and the time, so a press there
        // counts as one on the card. On the transfer list it ends with the card and leaves the
        // strip below to the sell button.
        this.Sized(width, height).Children(
            _cardButton.At(0, 0, width, mode == TradingCardMode.TradeListing ? height : _cardHeight).Children(
                _face,
                _pill.And(new Box { Colour = Palette.Lamp, Radius = PillHeight / 2 }).Children(_price, CoinMark(36)),
                new Row { Spacing = 6, Alignment = new Vector2(0.5f) }.And(_timeRemaining)
                    .At(width - TimeWidth, _cardHeight + PillGap, TimeWidth, PillHeight)
                    .Children(Icon("clock-countdown", 28, Palette.Quiet), time),
                _counter.At(width - 72, _belowCrest, 72, 64).Children(_copyCount.Fill(new Insets(6, 0))),
                _printable),
            _sellButton.At(0, _cardHeight + ButtonGap, width, ButtonHeight));
    }

    /// <summary>
    /// A listing adds 6 + 60 = 66 below the card, a transfer tile 14 + 84 = 98. The width is that
    /// of the card, not of the tile, which is why PriceHistoryViewModel passes CardWidth.
    /// </summary>
    public static float HeightOf(float width, TradingCardMode mode) =>
        Art.CardLayout.HeightAt(width) + (mode == TradingCardMode.TradeListing ? PillGap + PillHeight : ButtonGap + ButtonHeight);

    protected override void Awake()
    {
        // Both handlers read Model at the press, so a later Show needs no new subscription, and a
        // missing model or action does nothing.
        _cardButton.Clicked += () => Model?.OnCardPressed?.Invoke();
        _sellButton.Clicked += () => Model?.OnSellPressed?.Invoke();
    }

    protected override void Show(TradingCardModel model)
    {
        const float Disc = CardPrintableIndicatorViewModel.Size;
        // The mark sits in the price from a width of 240 and for prices up to 9,999; at 10,000 it
        // leaves the pill however wide the tile is.
        var isListing = model.Mode == TradingCardMode.TradeListing;
        _face.ShowIfOther(FullCardModel.Of(model.Card));
        _cardButton.Interactable = model.OnCardPressed != null;
        _counter.Object.Active = model.CopyCount > 1;
        _copyCount.Text = "×" + model.CopyCount.ToString(CultureInfo.InvariantCulture);
        _sellButton.Object.Active = !isListing;

        // The disc is the head of the price. Where there is none, or no room, a small card moves aside for it, and it lies on a large one.
        var isBeside = isListing && _width >= SmallestWithMarkBeside && !(model.InstantBuyPrice?.Amount > HighestWithMarkBeside);
        _printable.Model = new(model.IsPrintable, model.IsPrintable);
        // Zero when no cardWidth was given. In a listing 200 wide with a 110 wide card, 90 are
        // left: the face goes to 0 for a printable copy and to 45 otherwise, and the mark is
        // centred at 110 + 45 = 155 and scaled to fill the 90.
        var room = _width - _faceWidth;
        _face.At(isListing && !isBeside && model.IsPrintable ? 0 : room / 2, 0, _faceWidth, _cardHeight);
        if (isListing && !isBeside && room > 0)
            _printable.Centred(Disc, Disc, 0, 0, _faceWidth + room / 2, room / 2).Scaled(room / Disc);
        else if (isListing && !isBeside)
            _printable.At(_width - Disc, _belowCrest, Disc, Disc);
        else
            _printable.At(isListing ? 0 : _width - Disc - 6, isListing ? _cardHeight + PillGap : _cardHeight * 0.46f, Disc, Disc);

        _timeRemaining.Object.Active = model.TimeRemainingModel != null;
        _timeRemaining.Model = model.TimeRemainingModel;
        _pill.Object.Active = model.InstantBuyPrice != null;
        // The pill gives up 122 only when there is a time to show: it gets 178 of 300, or else all
        // 300.
        _pill.At(0, _cardHeight + PillGap, model.TimeRemainingModel != null ? _width - TimeWidth : _width, PillHeight);
        // A mark beside the price lies on the pill's left end, so the text starts 8 past it.
        _pill.Padding = new Insets(model.IsPrintable && isBeside ? Disc + 8 : 12, 0, 12, 0);
        _price.Text = model.InstantBuyPrice?.Text ?? "";
    }
}

/// <summary>
/// Open to derivation because PriceHistoryViewModel builds on it; it also serves as one row in
/// TradingCardRowContainerViewModel.
/// </summary>
public class TradingCardContainerViewModel
    : BaseContainerViewModel<TradingCardViewModel, TradingCardContainerModel, TradingCardModel>;

public sealed class TradingCardLargeCapacityContainerViewModel
    : BaseLargeCapacityContainerViewModel<TradingCardViewModel, TradingCardLargeCapacityContainerModel, TradingCardModel>;

public sealed class TradingCardRowContainerViewModel
    : BaseLargeCapacityContainerViewModel<TradingCardContainerViewModel, TradingCardRowContainerModel, TradingCardContainerModel>;

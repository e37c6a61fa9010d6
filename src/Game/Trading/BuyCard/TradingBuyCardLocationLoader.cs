/*
 * Merges the order, the price history, the card back, the wallet, the configuration and the state
 * of the purchase into one model, and makes a new one whenever any of them changes. The two
 * reactive properties are written by the player's presses and are sources of that model, so
 * setting them is what redraws the dialog. Buy takes the purchase from Open through Buying to
 * Bought, or back to Open, and closes the dialog after a success.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>Follows an offer for as long as the player looks at it, and buys it once.</summary>
public sealed class TradingBuyCardLocationLoader : BaseScreenLocationLoader<TradingBuyCardViewModel, TradingBuyCardModel>
{
    const float SecondsForDrawer = 0.4f, SecondsForScore = 0.45f, SecondsForNews = 0.9f;

    /// <summary>
    /// Turning true for the first time also sets off the request for the history.
    /// </summary>
    readonly ReactiveProperty<bool> _showPriceHistory = new(false);
    /// <summary>
    /// Holds only Open, Buying or Bought; Gone is worked out in ModelOf.
    /// </summary>
    readonly ReactiveProperty<PurchaseState> _purchase = new(PurchaseState.Open);
    ITradingService _trading = null!;
    ICosmeticsService _cosmetics = null!;
    IFrontendService _frontend = null!;
    IConfigService _config = null!;
    INetworkTimeService _time = null!;

    void Initialise(
        ITradingService trading, ICosmeticsService cosmetics, IFrontendService frontend, IConfigService config, INetworkTimeService time) =>
        (_trading, _cosmetics, _frontend, _config, _time) = (trading, cosmetics, frontend, config, time);

    protected override Task<IObservable<TradingBuyCardModel>?> CreateModel(Parameters? parameters)
    {
        var id = parameters?.GetParam<string>("SaleId") ?? throw new InvalidIdClientException(this);
        // The watch only ends when it has failed, which the player has been told.
        var watch = _trading.GetSellOrderWatch(id).Select(static order => order.TradingCard)
            .Concat(Observable.Throw<TradingCardData>(new ExpiredDataException("SaleId") { IsTold = true }));
        var config = _config.GetConfig<FrontendCollectionConfig>(FrontendCollectionConfig.Path).DistinctUntilChanged();
        // Publish shares one watch between the models and the drawer, which would otherwise each
        // subscribe to it. CombineLatest stays silent until every source has given a value, which
        // is why the drawer starts with an empty history.
        return AtOnce(watch.Publish(orders =>
            orders.CombineLatest(Drawers(orders), _cosmetics.SelectedCardBackId, _frontend.OnWalletChanged, _purchase, config, ModelOf)));
    }

    /// <summary>The history is asked for when the player first wants it, and kept.</summary>
    IObservable<TradingBuyCardDrawerModel> Drawers(IObservable<TradingCardData> orders) => orders
        .CombineLatest(_showPriceHistory.Where(static isShown => isShown), static (order, _) => order.CardData).Take(1)
        .SelectMany(card => _trading.GetCreateSellOrderModelData(card.Id)
            .Select(TradingCardContainerModel? (sales) => TradingCardContainerModel.OfSales(card, sales)))
        .StartWith([null])
        .CombineLatest(_showPriceHistory, (history, isShown) =>
            new TradingBuyCardDrawerModel(history, () => _showPriceHistory.Value = !isShown) { Show = isShown });

    TradingBuyCardModel ModelOf(
        TradingCardData order, TradingBuyCardDrawerModel drawer, string? cardBackId, IReadOnlyDictionary<string, int>? wallet,
        PurchaseState purchase, FrontendCollectionConfig config)
    {
        // A wallet that is unknown or lacks the currency counts as 0. With a price of 500, a
        // wallet of 120 leaves 380 missing and one of 700 leaves 0.
        var missing = Math.Max(0, order.Price - (wallet?.GetValueOrDefault(order.CurrencyId) ?? 0));
        // Expiry only closes an offer that is still Open, so a purchase under way or done keeps
        // its state when the time runs out.
        var state = purchase == PurchaseState.Open && order.ExpiresAt <= _time.Date ? PurchaseState.Gone : purchase;
        return new(new(order.CardData, order.IsPrintable, cardBackId), new(order.Price, order.CurrencyId), missing, state)
        {
            TopBarModel = new(wallet, CurrencyCodes.Gold, order.CurrencyId),
            SellerPlayerNameplateModel = new(order.Seller!) { Line = "trading.buy.seller" },
            TradingBuyCardDrawerModel = drawer,
            OnInstantBuyPressed = () => Buy(order.SellOrderId, config.ShowScore),
        };
    }

    async void Buy(string id, bool showScore)
    {
        // Guards against a second press, which could come before the button has been redrawn as
        // waiting.
        if (_purchase.Value != PurchaseState.Open)
            return;
        _purchase.Value = PurchaseState.Buying;
        // A sequence that ends without a value gives null, which counts as not bought and makes
        // the button usable again.
        var answer = await _trading.BuySellOrder(id).FirstOrDefaultAsync();
        if (IsDestroyed)
            return;
        _purchase.Value = answer == null ? PurchaseState.Open : PurchaseState.Bought;
        if (answer == null)
            return;
        // From here the dialog stays up just long enough to be read: for the score if there is a
        // gain to show, otherwise for 0.9 seconds.
        this.PostSound("COINS");
        if (showScore && answer.ScoreDelta > 0)
            await CountScore(answer.StartingScore, answer.ScoreDelta);
        else
            await Runtime.Frames.Delay(SecondsForNews);
        if (!IsDestroyed)
            Close();
    }

    async Task CountScore(int from, int gain)
    {
        // An open drawer is closed first and given 0.4 seconds to slide away before the score
        // comes out.
        if (_showPriceHistory.Value)
        {
            _showPriceHistory.Value = false;
            await Runtime.Frames.Delay(SecondsForDrawer);
        }
        // The dialog may have been destroyed during the wait, so this is checked again before the
        // view is touched.
        if (IsDestroyed)
            return;
        var score = ViewModel.CollectionValue;
        // The old score is set before the label is shown, so no other number appears first.
        // UpdatePoints then takes the gain, not the new total.
        score.SetPointsValue(from);
        score.Object.Active = true;
        await score.UpdatePoints(gain);
        if (!IsDestroyed)
            await Runtime.Frames.Delay(SecondsForScore);
    }
}

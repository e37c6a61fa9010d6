/*
 * Feeds the dialog of one own order from three streams: the order, the chosen card back and the
 * wallet. Once all three have given a value, a change in any of them builds a fresh model. When
 * the order leaves the list, the stream fails, and that failure ends the dialog.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Trading.SellCard;

/// <summary>Shows one of the player's orders until it ends, in whatever way.</summary>
public sealed class TradingSellCardLocationLoader : BaseScreenLocationLoader<TradingSellCardViewModel, TradingSellCardModel>
{
    ITradingService _trading = null!;
    ICosmeticsService _cosmetics = null!;
    IFrontendService _frontend = null!;
    bool _isCancelled;

    void Initialise(ITradingService trading, ICosmeticsService cosmetics, IFrontendService frontend) =>
        (_trading, _cosmetics, _frontend) = (trading, cosmetics, frontend);

    protected override Task<IObservable<TradingSellCardModel>?> CreateModel(Parameters? parameters)
    {
        var id = parameters?.GetParam<string>("SaleId") ?? throw new InvalidIdClientException(this);
        // An order missing from the list comes as null and is turned into an error, since ModelOf
        // can't do without one.
        var orders = _trading.GetActiveSellOrderData(id)
            .Select(static order => order ?? throw new ExpiredDataException("SaleId") { IsTold = true });
        return AtOnce(orders.CombineLatest(_cosmetics.SelectedCardBackId, _frontend.OnWalletChanged, ModelOf));
    }

    /// <summary>
    /// A fee of 120 with 100 in the wallet leaves 20 missing, with 500 it leaves 0; an unknown
    /// wallet or currency counts as holding nothing.
    /// </summary>
    TradingSellCardModel ModelOf(TradingCardData order, string? cardBackId, IReadOnlyDictionary<string, int>? wallet) => new(
        new(wallet, CurrencyCodes.Gold, order.CurrencyId),
        new(order.CardData, order.IsPrintable, cardBackId),
        new(null, order.ExpiresAt, useNetworkTime: true, formatTime: true),
        InstantBuyPrice: new(order.Price, order.CurrencyId),
        CancelOfferPrice: new(order.CancelPrice, order.CurrencyId),
        Missing: Math.Max(0, order.CancelPrice - (wallet?.GetValueOrDefault(order.CurrencyId) ?? 0)),
        () => Cancel(order));

    /// <summary>
    /// Only the first press sends the request, and the dialog closes without waiting for the
    /// answer.
    /// </summary>
    void Cancel(TradingCardData order)
    {
        if (_isCancelled)
            return;
        _isCancelled = true;
        _trading.CancelSellOrder(order.SellOrderId);
        Close();
    }
}

/*
 * Turns the sale that TradingService passed along into the dialog's model, joined with the card,
 * the chosen card back and the wallet. CreateModel keeps the command's id, and OnDestroy reports
 * that command as completed, so the report waits until the dialog is destroyed.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Trading;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Game.Trading.TradeComplete;

/// <summary>Tells the player of a sale. The news counts as seen when the dialog has gone, so nothing else opens over it.</summary>
public sealed class TradingTradeCompleteLocationLoader : BaseScreenLocationLoader<TradingTradeCompleteViewModel, TradingTradeCompleteModel>
{
    ITradingService _trading = null!;
    ICosmeticsService _cosmetics = null!;
    IFrontendService _frontend = null!;
    ICardDataService _cards = null!;
    string? _commandId;

    void Initialise(ITradingService trading, ICosmeticsService cosmetics, IFrontendService frontend, ICardDataService cards) =>
        (_trading, _cosmetics, _frontend, _cards) = (trading, cosmetics, frontend, cards);

    protected override Task<IObservable<TradingTradeCompleteModel>?> CreateModel(Parameters? parameters)
    {
        // Kept before the sale is checked, so that a command without one is still completed in
        // OnDestroy.
        _commandId = parameters?.GetParam<string>("UICommandId") ?? throw new InvalidIdClientException(this);
        var sale = parameters.GetParam<SellOrderCompleted>("Response") ?? throw new InvalidIdClientException(this);
        // A sale without a buyer profile gets an empty one, so the nameplate still has a model.
        var buyer = sale.BuyerProfile ?? new();
        // The three amounts come from the sale as they are and none is worked out here: a price of
        // 45 and a fee of 6 show a gain of 39 only if SellerReceived says so.
        return AtOnce(_cards.GetCard(sale.CardId).CombineLatest(
            _cosmetics.SelectedCardBackId,
            _frontend.OnWalletChanged,
            (card, cardBackId, wallet) => new TradingTradeCompleteModel(
                new(wallet, CurrencyCodes.Gold, sale.CurrencyId),
                new(card, sale.Printable, cardBackId),
                new()
                {
                    Name = buyer.DisplayName,
                    AvatarId = buyer.AvatarId,
                    BannerId = buyer.BannerId,
                    Line = new("trading.sold.buyer", $"{card?.FirstName} {card?.SecondName}"),
                },
                SellPrice: new(sale.BoughtAtPrice, sale.CurrencyId),
                TransactionFee: new(sale.TransactionTax, sale.CurrencyId),
                GainAmount: new(sale.SellerReceived, sale.CurrencyId))));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Null when CreateModel never got an id, and then there is nothing to complete.
        if (_commandId != null)
            _trading.CompleteCommand(_commandId);
    }
}

using System.Reactive;
using Fieldmark.Client.PlayerState.Inventory;
using Games.Corvane.TesselMobilePresentation.Trading.V1;

namespace Fieldmark.Client.PlayerState.Trading;

/// <summary>The market: what the player has set aside, what he sells, and what others do. Every stream yields its value at once.</summary>
public interface ITradingService : ICardFilter
{
    IObservable<TransferList> OnTransferListChanged { get; }

    /// <summary>The player's own orders that pass the filter, in its order.</summary>
    IObservable<FilteredActiveSellOrders> OnFilteredActiveSellOrdersChanged { get; }

    /// <summary>What the search last found, in the backend's order.</summary>
    IObservable<FilteredActiveSellOrders> OnFilteredBuyOffersChanged { get; }

    /// <summary>Sets aside one more copy of this kind, if there is one.</summary>
    void AddCardToTransferList(string cardId, bool printable);

    /// <summary>How many of these copies are neither on the list now nor on their way there. What a screen shows may be older.</summary>
    int CountFree(IEnumerable<string> cardInstanceIds);

    void RemoveFromTransferList(string cardInstanceId);

    /// <summary>Puts a copy up for sale. A failure is left to the caller.</summary>
    IObservable<Unit> CreateSale(string cardInstanceId, TimeSpan duration, int price);

    /// <summary>One of the player's own orders; null while there is no such order.</summary>
    IObservable<TradingCardData?> GetActiveSellOrderData(string sellOrderId);

    /// <summary>What copies of a card went for lately; nothing when the backend doesn't say.</summary>
    IObservable<GetSellOrderCreationViewModelResponse> GetCreateSellOrderModelData(string cardId);

    /// <summary>Searches until the token is cancelled: a call that ends is followed by another. Fails when the call does.</summary>
    Task StartWatchingSearchSellOrders(CancellationToken cancellationToken);

    /// <summary>Somebody else's order, whenever it changes. One that is over has no time left.</summary>
    IObservable<SellOrderData> GetSellOrderWatch(string sellOrderId);

    /// <summary>Ends without an answer when the purchase failed, which the player is told.</summary>
    IObservable<BuyNowResponse> BuySellOrder(string sellOrderId);

    void CancelSellOrder(string sellOrderId);

    /// <summary>Says that the player has seen the news of a sale.</summary>
    void CompleteCommand(string id);

    /// <summary>How many of these cards a deck could take as goalkeepers, or as others: a copy that is set aside doesn't count.</summary>
    int GetUsableCardCountInDeck(CardCollectionCardData[] cards, bool isGoalkeeper);
}

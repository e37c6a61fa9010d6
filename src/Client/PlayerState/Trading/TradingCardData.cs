using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Inventory;

namespace Fieldmark.Client.PlayerState.Trading;

/// <summary>A sell order together with its card.</summary>
public sealed record TradingCardData(
    string SellOrderId, CardData CardData, bool IsPrintable, int Price, string CurrencyId, DateTime ExpiresAt) : IListedCard
{
    /// <summary>Whether the player has another copy. Known of his own orders only.</summary>
    public bool IsOwned { get; init; }

    /// <summary>What it costs to take it back. Known of the player's own orders only.</summary>
    public int CancelPrice { get; init; }

    /// <summary>Known of an order that is being watched only.</summary>
    public PlayerProfile? Seller { get; init; }
}

/// <summary>How a watched order stands.</summary>
public sealed record SellOrderData(TradingCardData TradingCard);

/// <summary>A list of orders, with the filters that made it.</summary>
public sealed record FilteredActiveSellOrders(
    TradingCardData[] Cards, CardFilterParameters FilterParameters = default, CardFilterParameters FilterOverride = default)
{
    /// <summary>False for a list that the backend has not told yet, as against one that is empty.</summary>
    public bool IsKnown { get; init; } = true;

    public CardFilterParameters CombinedFilter => FilterParameters.WithOverride(FilterOverride, includeSort: false);
}

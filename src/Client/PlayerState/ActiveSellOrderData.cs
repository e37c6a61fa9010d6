using Message = Games.Corvane.TesselMobilePresentation.V1.ActiveSellOrders.Types.ActiveSellOrder;

namespace Fieldmark.Client.PlayerState;

/// <summary>What the player has on the market.</summary>
public sealed record ActiveSellOrderData(ActiveSellOrder[] Orders);

/// <summary>A card that waits for a buyer.</summary>
/// <param name="CancelAmount">What it costs to take it back.</param>
public sealed record ActiveSellOrder(
    string SellOrderId, DateTime ExpiresAt, string CardId, bool Printable, string CurrencyId, int BuyNowAmount, int CancelAmount)
{
    public static ActiveSellOrder From(Message message) => new(
        message.SellOrderId, message.ExpiresAt.Required(), message.CardId, message.Printable, message.CurrencyId, message.BuyNowAmount,
        message.CancelAmount);
}

/// <summary>The copies that the player has set aside to sell.</summary>
public sealed record TransferListData(TransferEntry[] Entries);

/// <summary>A copy that is set aside to be sold.</summary>
public sealed record TransferEntry(string CardInstanceId);

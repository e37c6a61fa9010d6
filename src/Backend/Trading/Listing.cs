using Fieldmark.Backend.World;
using Google.Protobuf.WellKnownTypes;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersResponse.Types;

namespace Fieldmark.Backend.Trading;

/// <summary>A copy on the market as buyers see it, whoever sells it.</summary>
public sealed record Listing(string Id, string CardId, bool Printable, int Price, DateTimeOffset ExpiresAt)
{
    /// <summary>Shared by all answers that hold it.</summary>
    public AvailableSellOrder Message { get; } = new()
    {
        SellOrderId = Id,
        ExpiresAt = ExpiresAt.ToTimestamp(),
        CardId = CardId,
        Printable = Printable,
        CurrencyId = Currencies.Gold,
        BuyNowAmount = Price,
    };

    public static Listing Of(MarketOffer offer) => new(offer.Id, offer.Card.Id, offer.Printable, offer.Price, offer.ExpiresAt);

    public static Listing Of(SellOrder order) => new(order.Id, order.Copy.CardId, order.Copy.Printable, order.Price, order.ExpiresAt);
}

/// <summary>The listing of a real player.</summary>
public sealed record SellersOrder(Listing Listing, string Seller, DateTimeOffset ClosesAt);

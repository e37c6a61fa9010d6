using Fieldmark.Backend.World;
using Google.Protobuf.WellKnownTypes;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersResponse.Types;

namespace Fieldmark.Backend.Trading;

/// <summary>A copy on the market as buyers see it, whoever sells it.</summary>
/// <param name="Id">What the market calls it.</param>
/// <param name="CardId">What it is a copy of.</param>
/// <param name="Printable">Whether the copy can be printed.</param>
/// <param name="Price">In gold.</param>
/// <param name="ExpiresAt">The end that buyers are told.</param>
/// <param name="Seller">A player's id, or <see cref="Simulated"/>.</param>
/// <param name="ClosesAt">The true end, which is earlier when a simulated player is going to buy it.</param>
public sealed record Listing(
    string Id, string CardId, bool Printable, int Price, DateTimeOffset ExpiresAt, string Seller, DateTimeOffset ClosesAt)
{
    /// <summary>Stands for all sellers who have no account.</summary>
    public const string Simulated = "";

    /// <summary>Simulated offers are known before their time.</summary>
    public DateTimeOffset OpensAt { get; private init; }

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

    public static Listing Of(MarketOffer offer) =>
        new(offer.Id, offer.Card.Id, offer.Printable, offer.Price, offer.ExpiresAt, Simulated, offer.ClosesAt) { OpensAt = offer.ListedAt };

    public static Listing Of(SellOrder order, string seller) =>
        new(order.Id, order.Copy.CardId, order.Copy.Printable, order.Price, order.ExpiresAt, seller, order.ClosesAt());

    public bool IsOpen(DateTimeOffset now) => OpensAt <= now && now < ClosesAt;
}

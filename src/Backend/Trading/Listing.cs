using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Trading;

/// <summary>A copy on the market as buyers see it, whoever sells it.</summary>
public sealed record Listing(string Id, string CardId, bool Printable, int Price, DateTimeOffset ExpiresAt)
{
    public static Listing Of(MarketOffer offer) => new(offer.Id, offer.Card.Id, offer.Printable, offer.Price, offer.ExpiresAt);
}

namespace Fieldmark.Backend.World;

/// <summary>A copy that a simulated player sells.</summary>
public sealed record MarketOffer(string Id, Card Card, bool Printable, int Price, DateTimeOffset ListedAt, DateTimeOffset ExpiresAt)
{
    /// <summary>When another simulated player buys it, or else when it expires.</summary>
    public DateTimeOffset ClosesAt { get; } = Market.SoldAt(Id, Card, Printable, Price, ListedAt, ExpiresAt) ?? ExpiresAt;

    public bool IsOpen(DateTimeOffset now) => ListedAt <= now && now < ClosesAt;
}

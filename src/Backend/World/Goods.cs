namespace Fieldmark.Backend.World;

/// <summary>What can be owned. The numbers are those of the protocol's bundle pictures.</summary>
public enum GoodsKind { Avatar = 1, Ball, Banner, CardBack, Card, Pack, Currency, Pass = 9 }

/// <summary>Something that an offer, a reward or a prize contains.</summary>
public sealed record Goods(GoodsKind Kind, string Id, int Count = 1)
{
    /// <summary>A ball, an avatar or the like, which nobody can own twice.</summary>
    public bool IsLook() => Kind <= GoodsKind.CardBack;

    public static Goods Gold(int amount) => new(GoodsKind.Currency, Currencies.Gold, amount);

    public static Goods Tickets(int amount) => new(GoodsKind.Currency, Currencies.Ticket, amount);

    public static Goods Of(Pack pack, int count = 1) => new(GoodsKind.Pack, pack.Id, count);

    public static Goods Of(Cosmetic cosmetic) => new((GoodsKind)cosmetic.Kind, cosmetic.Id);
}

/// <summary>The two currencies: gold is bought or won, tickets are only won.</summary>
public static class Currencies
{
    public const string Gold = "GOLD";
    public const string Ticket = "TICKET";
}

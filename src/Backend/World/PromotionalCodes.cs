namespace Fieldmark.Backend.World;

/// <summary>Codes that give something to every player once, or once a season.</summary>
public static class PromotionalCodes
{
    /// <summary>In the order in which the news tells them.</summary>
    public static readonly IReadOnlyList<string> All = ["KICKOFF", "TWELFTHPLAYER", "OLDLEATHER", "FLOODLIGHT", "COACHBRAMM"];

    /// <summary>Whether a code gives a card of the running season, so that every season has a use for it.</summary>
    public static bool IsSeasonal(string code) => code is "TWELFTHPLAYER" or "FLOODLIGHT";

    /// <summary>The code as it is kept: people type blanks, hyphens and small letters.</summary>
    public static string Normalise(string typed) => string.Concat(typed.Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant();

    /// <summary>What a typed code gives, or none for a text that is no code.</summary>
    public static IReadOnlyList<Goods>? Find(GameWorld world, string typed)
    {
        Goods Exclusive(int index) =>
            new(GoodsKind.Card, world.Running.Cards.Where(card => card.Tier == CardTier.Exclusive).ElementAt(index).Id);
        return Normalise(typed) switch
        {
            "KICKOFF" => [Goods.Of(Packs.Season), Goods.Gold(50)],
            "COACHBRAMM" => [Goods.Of(Cosmetics.Find("avatar-36")!)],
            "OLDLEATHER" => [Goods.Of(Cosmetics.Find("ball-14")!)],
            "TWELFTHPLAYER" => [Exclusive(0)],
            "FLOODLIGHT" => [Exclusive(1), Goods.Tickets(2)],
            _ => null,
        };
    }
}

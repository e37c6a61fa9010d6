namespace Fieldmark.Backend.World;

/// <summary>How likely each tier is for one card of a pack, in parts of 10,000 from Base to Exclusive.</summary>
public sealed record PackSlot(params int[] Odds)
{
    public const int Whole = 10_000;

    /// <summary>Only cards of this position.</summary>
    public CardPosition? Position { get; init; }

    /// <summary>The odds to print beside the pack, in percent.</summary>
    public double PercentOf(CardTier tier) => Odds[(int)tier - 1] * 100.0 / Whole;
}

/// <summary>A pack of cards; the id also names its picture.</summary>
public sealed record Pack(string Id, Words Name, params PackSlot[] Slots)
{
    /// <summary>Draws from the season before the running one.</summary>
    public bool FromLastSeason { get; init; }
}

/// <summary>A card that came out of a pack.</summary>
public sealed record DrawnCard(Card Card, bool Printable);

/// <summary>All packs and their odds.</summary>
public static class Packs
{
    static readonly PackSlot Any = new(6200, 2000, 900, 450, 230, 120, 60, 28, 12, 0, 0, 0);
    static readonly PackSlot Good = new(0, 0, 5000, 2700, 1300, 560, 250, 120, 50, 20, 0, 0);
    static readonly PackSlot Great = new(0, 0, 0, 0, 5000, 2500, 1300, 650, 350, 200, 0, 0);
    static readonly PackSlot Performer = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, PackSlot.Whole, 0);
    static readonly PackSlot Keeper = new(7000, 2000, 1000, 0, 0, 0, 0, 0, 0, 0, 0, 0) { Position = CardPosition.Goalkeeper };

    /// <summary>The first pack of a new player; the client shows it when the tutorial comes to it.</summary>
    public static readonly Pack Starter = new("PACK_STARTER", new("Starter pack", "Startpackung"), Any, Any, Any, Any, Good);

    /// <summary>The free pack; the client knows its picture by this id.</summary>
    public static readonly Pack Free = new("PACK_23_DAILY", new("Free pack", "Gratispackung"), Any, Any);

    public static readonly Pack Season = new("PACK_SEASON", new("Season pack", "Saisonpackung"), Any, Any, Any, Good, Good);
    public static readonly Pack Goalkeepers = new("PACK_KEEPER", new("Keeper pack", "Torwartpackung"), Any, Keeper);
    public static readonly Pack Team = new(
        "PACK_TEAM", new("Team pack", "Teampackung"), Any, Any, Any, Any, Any, Any, Any, Good, Good, Good);
    public static readonly Pack Stars = new("PACK_STAR", new("Star pack", "Starpackung"), Good, Great, Great);
    public static readonly Pack Archive =
        new("PACK_ARCHIVE", new("Archive pack", "Archivpackung"), Any, Any, Any, Any, Good) { FromLastSeason = true };

    /// <summary>Only the cup gives this one.</summary>
    public static readonly Pack Performers = new("PACK_PERFORMER", new("Performer pack", "Galapackung"), Good, Performer);

    public static readonly IReadOnlyList<Pack> All = [Starter, Free, Season, Goalkeepers, Team, Stars, Archive, Performers];

    /// <summary>How many of 10,000 cards turn out to be a parallel of the card drawn, when it has one.</summary>
    public const int ParallelChance = 800;

    /// <summary>How many of 100 copies may be ordered as a printed card.</summary>
    public const int PrintableChance = 25;

    public static Pack? Find(string id) => All.FirstOrDefault(pack => pack.Id == id);

    /// <summary>Opens a pack. The same dice give the same cards; no card comes twice in one pack.</summary>
    public static IReadOnlyList<DrawnCard> Open(this GameWorld world, Pack pack, Dice dice)
    {
        var season = pack.FromLastSeason ? world.Seasons[world.Running.Number - 2] : world.Running;
        var drawn = new List<DrawnCard>(pack.Slots.Length);
        foreach (var slot in pack.Slots)
        {
            var tier = (CardTier)(1 + dice.Weighted(slot.Odds));
            List<Card> cards;
            do
            {
                // Not every tier has a card of every position; then the next lower one that has stands in.
                cards = [.. season.CardsOf(tier).Where(card => (slot.Position is null || card.Position == slot.Position)
                    && drawn.All(other => other.Card.Id != card.Id && other.Card.Variant?.ParentId != card.Id))];
                tier--;
            }
            while (cards.Count == 0);

            var card = dice.Pick(cards);
            if (dice.Below(PackSlot.Whole) < ParallelChance && season.ParallelOf(card) is { } parallel)
                card = parallel;
            drawn.Add(new DrawnCard(card, dice.Chance(PrintableChance)));
        }
        return drawn;
    }
}

namespace Fieldmark.Backend.World;

/// <summary>A section of the store; offers whose placement begins with its id stand in it.</summary>
public sealed record StoreSection(string Id, Words Title, bool Wide = false, Words? Subtitle = null);

/// <summary>Something to buy, for a currency of the game or, with a product id, for money.</summary>
public sealed record StoreOffer(string Id, string Placement, Words Name, params Goods[] Goods)
{
    public string Currency { get; init; } = Currencies.Gold;
    public int Price { get; init; }

    /// <summary>The product of the platform's store that pays for the offer; then there is no other price.</summary>
    public string? ProductId { get; init; }

    /// <summary>Replaces the number on the tile.</summary>
    public Words? Description { get; init; }

    /// <summary>The description for a player who gets gold in place of the look in it, since he has them all.</summary>
    public Words? DescriptionWithoutLook { get; init; }

    /// <summary>What is inside, in words, for whoever asks.</summary>
    public Words? Contents { get; init; }

    public Words? Ribbon { get; init; }
    public string? ImageId { get; init; }

    /// <summary>One player may take it once.</summary>
    public bool IsSingle { get; init; }

    public DateTimeOffset? StartsAt { get; init; }
    public DateTimeOffset? EndsAt { get; init; }
}

/// <summary>Everything that the store sells.</summary>
public static class Store
{
    /// <summary>Placement of the season pass, which has a tile of its own.</summary>
    public const string PassPlacement = "store.pass";

    /// <summary>Placement of the few offers that fill the whole width.</summary>
    public const string LargePlacement = "store.large";

    /// <summary>In display order.</summary>
    public static readonly IReadOnlyList<StoreSection> Sections =
    [
        new("store.free", new("Card packs", "Packungen")),
        new("store.look", new("Your look", "Dein Look"), Subtitle: new("New every Monday", "Jeden Montag neu")),
        new("store.ticket", new("For tickets", "Für Tickets"), Wide: true,
            Subtitle: new("Tickets come with the season pass", "Tickets gibt es im Saisonpass")),
        new("store.gold", new("Coins", "Münzen")),
    ];

    static readonly StoreOffer[] Standing =
    [
        new("welcome-bundle", LargePlacement + ".2", new("Welcome bundle", "Willkommenspaket"), Goods.Of(Packs.Team), Goods.Gold(300))
        {
            ProductId = "welcome_bundle",
            IsSingle = true,
            Description = new("Ten cards and a full purse", "Zehn Karten und eine volle Kasse"),
            Ribbon = new("Only once", "Nur einmal"),
        },
        PackOffer("season-pack", "store.free.1", Packs.Season, 120),
        PackOffer("keeper-pack", "store.free.2", Packs.Goalkeepers, 20),
        PackOffer("team-pack", "store.free.3", Packs.Team, 220),
        PackOffer("star-pack", "store.free.4", Packs.Stars, 260),
        PackOffer("archive-pack-tickets", "store.ticket.1", Packs.Archive, 3) with { Currency = Currencies.Ticket },
        PackOffer("star-pack-tickets", "store.ticket.2", Packs.Stars, 8) with { Currency = Currencies.Ticket },
        GoldOffer(1, 80),
        GoldOffer(2, 450),
        GoldOffer(3, 1000),
    ];

    /// <summary>Tells the odds of the free pack. It is claimed, not bought, so it stands in no section and among no offers.</summary>
    public static readonly StoreOffer FreePack = PackOffer("free-pack", "claim.free-pack", Packs.Free, 0);

    /// <summary>What to suggest to a player who lacks gold: the offer, and up to which shortfall it helps.</summary>
    public static readonly IReadOnlyList<(string OfferId, int Amount)> GoldUpsells =
        [
            .. Standing.Where(offer => offer.Placement.StartsWith("store.gold.", StringComparison.Ordinal))
                .Select(offer => (offer.Id, offer.Goods[0].Count)),
        ];

    /// <summary>The offers of this moment and those that start or end soon; the client shows each in its own time.</summary>
    public static IReadOnlyList<StoreOffer> Offers(DateTimeOffset now)
    {
        var week = CupWeek.At(now);
        return [PassOffer(week.Cup), .. Standing, WeekendOffer(week), .. LookOffers(week), .. LookOffers(week.Next())];
    }

    public static StoreOffer? Find(string id, DateTimeOffset now) =>
        Offers(now).FirstOrDefault(offer => offer.Id == id && !(now < offer.StartsAt) && !(now >= offer.EndsAt));

    static StoreOffer PassOffer(EventPeriod period)
    {
        var id = period.PassId;
        return new StoreOffer(id, PassPlacement + ".1", new("Premium", "Premium"), new Goods(GoodsKind.Pass, id))
        {
            Price = 900,
            IsSingle = true,
            Description = new(
                "A second reward on every level of the season pass, also on those you have reached",
                "Eine zweite Belohnung auf jeder Stufe im Saisonpass, auch auf den schon erreichten"),
            ImageId = id,
            StartsAt = period.StartsAt,
            EndsAt = period.EndsAt,
        };
    }

    /// <summary>The news that announces the weekend's offer bears the same id, which is how a client leads from one to the other.</summary>
    public static string WeekendOfferId(CupWeek week) => $"weekend-{week.Id}";

    /// <summary>The packs cost what they always do. What comes on top can't be sold, so nobody buys the offer for its coins.</summary>
    static StoreOffer WeekendOffer(CupWeek week) =>
        new(WeekendOfferId(week), LargePlacement + ".1", new("Derby weekend", "Derby-Wochenende"),
            Goods.Of(Packs.Season, 3), Goods.Of(Packs.Goalkeepers),
            Goods.Of(new Dice($"derby ball {week.Id}").Pick([.. Cosmetics.Earned.Where(cosmetic => cosmetic.Kind == CosmeticKind.Ball)])))
        {
            Price = 380,
            IsSingle = true,
            Description = new("Four packs, and a new ball on top", "Vier Packungen und ein neuer Ball obendrauf"),
            DescriptionWithoutLook = new("Four packs, and coins on top", "Vier Packungen und Münzen obendrauf"),
            Ribbon = new("This weekend", "Dieses Wochenende"),
            StartsAt = week.WeekendStartsAt,
            EndsAt = week.EndsAt,
        };

    static IEnumerable<StoreOffer> LookOffers(CupWeek week)
    {
        var dice = new Dice($"look {week.Id}");
        (CosmeticKind Kind, int Price, Words Name)[] kinds =
        [
            (CosmeticKind.Avatar, 60, new("Avatar", "Avatar")),
            (CosmeticKind.Ball, 90, new("Ball", "Ball")),
            (CosmeticKind.CardBack, 90, new("Card back", "Kartenrücken")),
        ];
        return kinds.Select((kind, index) =>
        {
            var cosmetic = dice.Pick([.. Cosmetics.Earned.Where(cosmetic => cosmetic.Kind == kind.Kind)]);
            return new StoreOffer($"{cosmetic.Id}-{week.Id}", $"store.look.{index + 1}", kind.Name, Goods.Of(cosmetic))
            {
                Price = kind.Price,
                IsSingle = true,
                StartsAt = week.StartsAt,
                EndsAt = week.EndsAt,
            };
        });
    }

    static StoreOffer PackOffer(string id, string placement, Pack pack, int price) => new(id, placement, pack.Name, Goods.Of(pack))
    {
        Price = price,
        Description = new($"{pack.Slots.Length} cards", $"{pack.Slots.Length} Karten"),
        Contents = PackTexts.ContentsOf(pack),
    };

    static StoreOffer GoldOffer(int place, int amount) =>
        new($"gold-{amount}", $"store.gold.{place}", new($"{amount} coins", $"{amount} Münzen"), Goods.Gold(amount))
        {
            ProductId = $"gold_{amount}",
            ImageId = $"GOLD_{"SML"[place - 1]}",
        };
}

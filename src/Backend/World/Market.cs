namespace Fieldmark.Backend.World;

/// <summary>The simulated side of the market: what others sell, and when they buy what a player sells.</summary>
/// <remarks>Everything follows from the clock and the ids, so nothing of it needs to be kept but what players bought.</remarks>
public static class Market
{
    public const int DaysOfHistory = 14;

    const int OffersAnHour = 8;
    public const int LongestListing = 7;

    // In percent of the fair price. What the most generous buyer pays is, after tax, no more than the cheapest seller asks. It is a
    // hard limit, since a chance, however small, could be tried again and again for nothing.
    const int MostPaid = 100, LeastPaid = 80;
    const int LeastAsked = 100, MostAsked = 150;

    /// <summary>For how long a copy can be listed.</summary>
    public static readonly IReadOnlyList<int> ListingDays = [1, 3, LongestListing];

    static readonly DateTimeOffset Epoch = new(1990, 1, 1, 0, 0, 0, TimeSpan.Zero);

    // Sellers part with better cards than packs hold on average. Base to Exclusive.
    static readonly int[] TierWeights = [300, 220, 170, 120, 80, 50, 30, 18, 10, 4, 3, 0];

    /// <summary>Gold that a card is worth to others.</summary>
    public static int FairPrice(Card card, bool printable)
    {
        var scarcity = card.Variant?.Code switch
        {
            "199" => 1.5,
            "99" or "75" => 2,
            "49" => 3,
            "25" => 4,
            "14" => 5,
            "10" => 6,
            "5" => 8,
            "3" => 10,
            "1" => 20,
            _ => 1,
        };
        return (int)Math.Round((3.3 * Economy.ReleaseGold(card.Tier) + WorthInAMatch(card)) * scarcity * (printable ? 1.3 : 1));
    }

    /// <summary>Whoever builds a deck pays for what a card does, whatever its tier: little for the many, and dearly for the best.</summary>
    static double WorthInAMatch(Card card)
    {
        const int crowd = 8;
        var strength = Math.Max(card.Attack, card.Defence) + card.Skill / 2.0 + card.Abilities.Count;
        return card.IsPlayable && strength > crowd ? (strength - crowd) * (strength - crowd) : 0;
    }

    /// <summary>Lower prices are refused.</summary>
    public static int LowestPrice(CardTier tier) => (int)Math.Round(Economy.ReleaseGold(tier) * Economy.MinimumPriceRatio);

    /// <summary>Higher prices only serve to move gold between accounts, and are refused.</summary>
    public static int HighestPrice(Card card) => 25 * FairPrice(card, printable: true);

    /// <summary>What the seller pays of a sale.</summary>
    public static int TaxOf(CardTier tier, int price) =>
        Math.Max((int)Math.Round(price * Economy.SaleTaxRatio), (int)Math.Round(Economy.ReleaseGold(tier) * Economy.MinimumSaleTaxRatio));

    /// <summary>The offers of a week, up to the end of this hour: some are over, and some not yet open.</summary>
    public static IEnumerable<MarketOffer> Offers(GameWorld world, DateTimeOffset now)
    {
        var offers = from hoursAgo in Enumerable.Range(0, 24 * LongestListing + 1)
                     from index in Enumerable.Range(0, OffersAnHour)
                     select Make(world, HourOf(now) - hoursAgo, index);
        return offers.GroupBy(offer => offer.Card.Id).SelectMany(ofCard =>
            ofCard.First().Card.Variant?.Limit() is { } limit ? InTurn([.. ofCard.OrderBy(offer => offer.ListedAt)], limit) : ofCard);
    }

    /// <summary>While as many copies of a numbered print are on offer as exist, the next one waits until one of them has gone.</summary>
    static IEnumerable<MarketOffer> InTurn(MarketOffer[] offers, int limit) => offers.Select((offer, index) =>
    {
        var free = offers[..index].Select(earlier => earlier.ClosesAt).OrderDescending().ElementAtOrDefault(limit - 1);
        return free > offer.ListedAt ? offer with { ListedAt = free } : offer;
    });

    /// <summary>As long as this stays the same, so do the <see cref="Offers"/>.</summary>
    public static int HourOf(DateTimeOffset now) => (int)(now - Epoch).TotalHours;

    /// <summary>An offer of others by its id while it is open.</summary>
    public static MarketOffer? Find(GameWorld world, string id, DateTimeOffset now) =>
        Recall(world, id, now) is { } offer && offer.IsOpen(now) ? offer : null;

    /// <summary>An offer of the last weeks by its id, open or not.</summary>
    public static MarketOffer? Recall(GameWorld world, string id, DateTimeOffset now)
    {
        if (id.Split('-') is not ["offer", var hour, var index] || !int.TryParse(hour, out var listed) || !int.TryParse(index, out var i))
            return null;
        var hoursAgo = (now - Epoch).TotalHours - listed;
        if (hoursAgo is < 0 or > 24 * DaysOfHistory || i >= OffersAnHour)
            return null;
        // Other spellings of the same numbers would let one offer be bought many times.
        if (Make(world, listed, i) is var offer && offer.Id != id)
            return null;
        return offer.Card.Variant?.Limit() == null ? offer : Offers(world, offer.ListedAt).Single(inTurn => inTurn.Id == id);
    }

    /// <summary>When somebody buys a copy that is for sale: soon when it is cheap, late when it is dear, perhaps never.</summary>
    public static DateTimeOffset? SoldAt(
        string orderId, Card card, bool printable, int price, DateTimeOffset listedAt, DateTimeOffset expiresAt)
    {
        var ratio = (double)price / FairPrice(card, printable);
        if (100L * price > (long)MostPaid * FairPrice(card, printable))
            return null;
        // At the lowest price it takes a quarter of an hour, around the fair one some hours.
        var patience = new Dice($"buyer {orderId}").Between(20, 250) / 100.0;
        var soldAt = listedAt.AddHours(0.1 + 5 * Math.Pow(ratio, 5) * patience);
        return soldAt < expiresAt ? soldAt : null;
    }

    /// <summary>What copies of a card went for lately, the latest first.</summary>
    public static IReadOnlyList<(bool Printable, int Price)> RecentSales(Card card, DateTimeOffset now)
    {
        var sales = new List<(bool, int)>();
        var today = (now - Epoch).Days;
        for (var day = today; day > today - DaysOfHistory; day--)
        {
            var dice = new Dice($"sale of {card.Id} on day {day}");
            if (!dice.Chance(card.Tier <= CardTier.Tier5 ? 70 : 35))
                continue;
            var printable = dice.Chance(Packs.PrintableChance);
            sales.Add((printable, PriceOf(card, printable, dice.Between(LeastPaid, MostPaid))));
        }
        return sales;
    }

    static MarketOffer Make(GameWorld world, int hour, int index)
    {
        var id = $"offer-{hour}-{index}";
        var dice = new Dice(id);
        // What is for sale stays the same when a season ends.
        var season = world.SeasonAt(Epoch.AddHours(hour));
        if (!dice.Chance(75))
            season = world.Seasons[Math.Max(0, season.Number - 2)];
        var card = dice.Pick(season.CardsOf((CardTier)(1 + dice.Weighted(TierWeights))));
        if (dice.Chance(50))
            card = season.ParallelOf(card) ?? card;
        var printable = dice.Chance(Packs.PrintableChance);
        var listedAt = Epoch.AddHours(hour).AddMinutes(dice.Below(60));
        var price = PriceOf(card, printable, dice.Between(LeastAsked, MostAsked));
        return new MarketOffer(id, card, printable, price, listedAt, listedAt.AddDays(dice.Pick(ListingDays)));
    }

    static int PriceOf(Card card, bool printable, int percent) => FairPrice(card, printable) * percent / 100;
}

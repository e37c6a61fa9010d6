using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>Questions about what a player has, and small changes to it.</summary>
static class Belongings
{
    // A wallet travels as 32-bit numbers; only the very rich will ever notice.
    const int FullestWallet = 999_999_999;

    /// <summary>Gold in place of a look of which the player has the whole kind.</summary>
    const int GoldForKnownLook = 40;

    /// <summary>In this season codes were used that older saves know without a season.</summary>
    const int FirstSeasonOfCodes = 2;

    public static bool Owns(this PlayerState player, string cardId) => player.Cards.Exists(card => card.CardId == cardId);

    /// <summary>The numbered prints of which nobody else can have a copy. What the player offers for sale is still his.</summary>
    public static IReadOnlySet<string> CompletePrints(this PlayerState player, GameWorld world) =>
        player.Cards.Concat(player.SellOrders.Select(order => order.Copy)).CountBy(copy => copy.CardId)
            .Where(copies => copies.Value >= world.Cards.GetValueOrDefault(copies.Key)?.Variant?.Limit())
            .Select(copies => copies.Key).ToHashSet();

    /// <summary>What the cards of a season are worth as a collection: the first copy of each counts.</summary>
    public static int PointsIn(this PlayerState player, GameWorld world, int season) =>
        player.Cards.Select(card => card.CardId).Distinct().Select(world.Cards.GetValueOrDefault)
            .Sum(card => card?.Season == season ? Economy.CollectionPoints(card) : 0);

    /// <summary>What doesn't fit into the wallet is lost, and the player is told why.</summary>
    public static PlayerState Earn(this PlayerState player, string currency, int amount) => player.Earn(currency, amount, out _);

    /// <inheritdoc cref="Earn(PlayerState, string, int)"/>
    /// <param name="arrived">What did fit.</param>
    public static PlayerState Earn(this PlayerState player, string currency, int amount, out int arrived)
    {
        var had = player.Wallet.GetValueOrDefault(currency);
        var sum = (long)had + amount;
        arrived = (int)Math.Min(FullestWallet, sum) - had;
        player = player with { Wallet = player.Wallet.SetItem(currency, had + arrived) };
        return sum > FullestWallet ? player.HearOfFullWallet() : player;
    }

    public static PlayerState Pay(this PlayerState player, string currency, int amount)
    {
        var balance = player.Wallet.GetValueOrDefault(currency);
        if (balance < amount)
            throw new Refusal(ErrorCodes.NotEnoughCurrency);
        return player with { Wallet = player.Wallet.SetItem(currency, balance - amount) };
    }

    /// <summary>The cosmetic of a kind that the player shows; the first of all when none is equipped.</summary>
    public static string Equipped(this PlayerState player, CosmeticKind kind) =>
        player.Cosmetics.Find(owned => owned.Equipped && Cosmetics.Find(owned.Id)?.Kind == kind)?.Id ?? Cosmetics.Of(kind).First().Id;

    /// <summary>How the player stands in this week, the one before, or one whose end he has yet to see; null for any other.</summary>
    public static CompetitionStanding? StandingIn(this PlayerState player, CupWeek week) =>
        player.Commands.Select(command => command.EndedWeek).Append(player.Competition).Append(player.LastCompetition)
            .FirstOrDefault(standing => standing?.WeekId == week.Id);

    /// <summary>The table of the player's league in one of his weeks, as it stands at a moment.</summary>
    public static IReadOnlyList<TableRow> TableOf(this PlayerState player, CompetitionStanding standing, DateTimeOffset now) =>
        Rivals.Table(CupWeek.Find(standing.WeekId)!, standing.League, player.As(standing), [.. standing.Opponents.Values], now);

    static CupOpponent As(this PlayerState player, CompetitionStanding standing) => new(
        new(player.Name, player.Equipped(CosmeticKind.Avatar), player.Equipped(CosmeticKind.Banner)),
        standing.Record, standing.RivalRecords);

    /// <summary>Puts another player, or his latest results, into the table, if it is of his league and week and has room.</summary>
    public static PlayerState Meet(this PlayerState player, PlayerState other)
    {
        var (own, theirs) = (player.Competition, other.Competition);
        // One simulated rival stays, for whenever nobody else is there to play.
        return own.WeekId != theirs.WeekId || own.League != theirs.League
            || (own.Opponents.Count == Leagues.Places - 2 && !own.Opponents.ContainsKey(other.Id))
            ? player
            : player with { Competition = own with { Opponents = own.Opponents.SetItem(other.Id, other.As(theirs)) } };
    }

    /// <summary>The latest week that the player has had a place in: the present one, unless the clock was set back.</summary>
    public static CompetitionStanding LatestStanding(this PlayerState player) =>
        player.LastCompetition is { } last && CupWeek.Find(last.WeekId)?.StartsAt > CupWeek.Find(player.Competition.WeekId)?.StartsAt
            ? last
            : player.Competition;

    /// <summary>Adds the starter cards of the running season, and makes them its first deck unless the player has built that one.</summary>
    public static PlayerState WithStarterDeck(this PlayerState player, GameWorld world)
    {
        var cards = Starter.Cards(world, player.Id);
        var deck = new OwnedDeck(cards[0].Season, "deck-0", "", [.. cards.Select(card => card.Id)]);
        var present = player.Decks.Find(other => other.Season == deck.Season && other.Id == deck.Id);
        return player with
        {
            UsedOnce = player.UsedOnce.Add(BeginningOf(world.Running)),
            Cards = player.Cards.AddRange(cards.Select(card => new OwnedCard(Guid.NewGuid().ToString("N"), card.Id, false))),
            Decks = present is { CardIds.Count: > 0 } ? player.Decks : player.Decks.RemoveAll(other => other == present).Add(deck),
        };
    }

    /// <summary>
    /// Whether the player has had the cards that everybody begins a season with. Older saves only tell it by the day on which they began.
    /// </summary>
    public static bool HasBegun(this PlayerState player, Season season) =>
        season.IsRunning(player.CreatedAt) || player.UsedOnce.Contains(BeginningOf(season));

    /// <summary>Whether the player has had this offer, or owns all that is in it from elsewhere.</summary>
    public static bool HasUsedUp(this PlayerState player, StoreOffer offer) =>
        (offer.IsSingle && player.UsedOnce.Contains(UseOf(offer)))
        || offer.Goods.All(goods => player.Cosmetics.Exists(owned => owned.Id == goods.Id));

    /// <summary>
    /// What the player would get now if he were given these goods: in place of a ball or the like that he has already, another that he
    /// lacks, and gold when he has them all. Whoever shows a reward that is still to come asks here, as does whoever gives it.
    /// </summary>
    public static IReadOnlyList<Goods> WouldGet(this PlayerState player, IEnumerable<Goods> goods)
    {
        var looks = player.Cosmetics.Select(owned => owned.Id).ToHashSet();
        return [.. goods.Select(item => item.IsLook() && !looks.Add(item.Id) ? Another((CosmeticKind)item.Kind) : item)
            .GroupBy(item => (item.Kind, item.Id))
            .Select(same => new Goods(same.Key.Kind, same.Key.Id, same.Sum(item => item.Count)))];

        Goods Another(CosmeticKind kind) =>
            Cosmetics.Of(kind).FirstOrDefault(look => looks.Add(look.Id)) is { } other ? Goods.Of(other) : Goods.Gold(GoldForKnownLook);
    }

    /// <summary>The offer in words, which promise a look only to whoever gets one.</summary>
    public static Words? DescriptionOf(this PlayerState player, StoreOffer offer) =>
        offer.DescriptionWithoutLook is { } other && !player.WouldGet(offer.Goods).Any(item => item.IsLook())
            ? other
            : offer.Description;

    public static PlayerState UseUp(this PlayerState player, StoreOffer offer) =>
        offer.IsSingle ? player with { UsedOnce = player.UsedOnce.Add(UseOf(offer)) } : player;

    /// <summary>Whether the player has had what the code gives, this season if it is one of those that every season brings back.</summary>
    public static bool HasUsedCode(this PlayerState player, GameWorld world, string code) =>
        player.UsedOnce.Contains(UseOf(code, world.Running))
        || (world.Running.Number == FirstSeasonOfCodes && player.UsedOnce.Contains($"code {code}"));

    public static PlayerState UseUpCode(this PlayerState player, GameWorld world, string code) =>
        player with { UsedOnce = player.UsedOnce.Add(UseOf(code, world.Running)) };

    static string BeginningOf(Season season) => $"season {season.Number}";

    static string UseOf(StoreOffer offer) => $"offer {offer.Id}";

    static string UseOf(string code, Season season) =>
        PromotionalCodes.IsSeasonal(code) ? $"code {code} season {season.Number}" : $"code {code}";
}

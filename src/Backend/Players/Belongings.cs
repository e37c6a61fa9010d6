using System.Globalization;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>Questions about what a player has, and small changes to it.</summary>
static class Belongings
{
    // A wallet travels as 32-bit numbers; only the very rich will ever notice.
    const int FullestWallet = 999_999_999;

    public static bool Owns(this PlayerState player, string cardId) => player.Cards.Exists(card => card.CardId == cardId);

    /// <summary>What the cards of a season are worth as a collection: the first copy of each counts.</summary>
    public static int PointsIn(this PlayerState player, GameWorld world, int season) =>
        player.Cards.Select(card => card.CardId).Distinct().Select(world.Cards.GetValueOrDefault)
            .Sum(card => card?.Season == season ? Economy.CollectionPoints(card) : 0);

    public static PlayerState Earn(this PlayerState player, string currency, int amount) => player with
    {
        Wallet = player.Wallet.SetItem(currency, (int)Math.Min(FullestWallet, (long)player.Wallet.GetValueOrDefault(currency) + amount)),
    };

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

    /// <summary>How the player stands in this week or the one before; null for any other.</summary>
    public static CompetitionStanding? StandingIn(this PlayerState player, CupWeek week) =>
        player.Competition.WeekId == week.Id ? player.Competition : player.LastCompetition?.WeekId == week.Id ? player.LastCompetition : null;

    public static bool HasUsedUp(this PlayerState player, StoreOffer offer) => offer.IsSingle && player.UsedOnce.Contains(UseOf(offer));

    public static PlayerState UseUp(this PlayerState player, StoreOffer offer) =>
        offer.IsSingle ? player with { UsedOnce = player.UsedOnce.Add(UseOf(offer)) } : player;

    static string UseOf(StoreOffer offer) => $"offer {offer.Id}";
}

using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>Giving cards away for gold.</summary>
static class Releasing
{
    /// <summary>
    /// What a bulk release takes: the copies that the player has too many of, from the lowest tier on. Variants stay, and so
    /// does whatever is set aside for the market; of the other copies of a card one stays, a printable one if there is one. No printable
    /// copy goes while one that can't be printed is left.
    /// </summary>
    public static IReadOnlyList<OwnedCard> Surplus(this PlayerState player, GameWorld world, string seasonId, string upToTier, int batch)
    {
        var season = world.Seasons.FirstOrDefault(season => Snapshot.IdOf(season) == seasonId)
            ?? throw new Refusal(ErrorCodes.SeasonUnknown);
        if (CardTexts.ParseTier(upToTier) is not { } highest || batch < 1)
            throw new Refusal(ErrorCodes.RequestInvalid);
        var listed = player.TransferList.ToHashSet();
        var listedDigital = player.Cards.Where(copy => !copy.Printable && listed.Contains(copy.Id)).Select(copy => copy.CardId).ToHashSet();
        return [.. player.Cards
            .Where(copy => !listed.Contains(copy.Id))
            .Where(copy => world.Cards.GetValueOrDefault(copy.CardId) is { Variant: null } card
                && card.Season == season.Number && card.Tier <= highest)
            .GroupBy(copy => copy.CardId)
            .OrderBy(copies => world.Cards[copies.Key].Tier)
            // The batch may end within a card, so the digital ones go first.
            .SelectMany(copies => copies.OrderByDescending(copy => copy.Printable).Skip(1).Reverse())
            .Where(copy => !copy.Printable || !listedDigital.Contains(copy.CardId))
            .Take(Math.Min(batch, Economy.ReleaseBatch))];
    }

    public static int Worth(this IEnumerable<OwnedCard> copies, GameWorld world) =>
        copies.Sum(copy => Economy.ReleaseGold(world.Cards[copy.CardId].Tier));

    public static PlayerState Release(this PlayerState player, GameWorld world, Progress progress, IReadOnlyList<OwnedCard> copies)
    {
        if (copies.Count == 0)
            return player;
        var ids = copies.Select(copy => copy.Id).ToHashSet();
        var released = player with
        {
            Cards = player.Cards.RemoveAll(copy => ids.Contains(copy.Id)),
            TransferList = player.TransferList.Exists(ids.Contains) ? player.TransferList.RemoveAll(ids.Contains) : player.TransferList,
        };
        return progress.Did(released.Earn(Currencies.Gold, copies.Worth(world)), Feat.CardReleased, copies.Count);
    }
}

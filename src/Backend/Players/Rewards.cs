/*
 * Turns goods into changes of a player's state and into the message that shows them. Give does the
 * work: its local functions replace the captured player step by step and fill the bundle beside
 * it. Award adds the message to the state and then counts the packs. A caller of Give that shows
 * the bundle in a message of its own, as Settlement does, calls CountPacks itself afterwards.
 */
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Backend.Players;

/// <summary>Hands goods to players, opens their packs, and tells their screens what there was.</summary>
public sealed class Rewards(GameWorld world, Progress progress, LocalBackendOptions options)
{
    /// <summary>Gives the goods and shows them to the player.</summary>
    public PlayerState Award(PlayerState player, IEnumerable<Goods> goods)
    {
        (player, var rewards) = Give(player, goods);
        player = CountPacks(player.Show(new() { RewardsAwarded = new() { Rewards = rewards } }), rewards);
        // Looks only into packs: a card given by itself lands in rewards.Cards and is not asked
        // about.
        return rewards.Packs.Any(pack => pack.Rewards.Cards.Keys.Any(id => world.Cards[id].Tier == CardTier.Tier9))
            ? player.Hear("tier-nine")
            : player;
    }

    /// <summary>
    /// Counts opened packs towards challenges. That comes after the command that shows them, or the experience would arrive before the
    /// pack.
    /// </summary>
    public PlayerState CountPacks(PlayerState player, BundleRewards? shown) =>
        shown is { Packs.Count: > 0 } ? progress.Did(player, Feat.PackOpened, shown.Packs.Count) : player;

    /// <summary>Gives the goods and answers what a screen needs to show them.</summary>
    public (PlayerState Player, BundleRewards Rewards) Give(PlayerState player, IEnumerable<Goods> goods)
    {
        var rewards = new BundleRewards();
        int? season = null;
        // The local functions below replace player, so the state from before the first item is
        // kept for the starting value.
        var before = player;
        foreach (var item in player.WouldGet(goods))
        {
            switch (item.Kind)
            {
                case GoodsKind.Currency:
                    Earn(item.Id, item.Count);
                    break;
                case GoodsKind.Card:
                    for (var i = 0; i < item.Count; i++)
                        Add(rewards, new DrawnCard(world.Cards[item.Id], true));
                    break;
                case GoodsKind.Pack:
                    for (var i = 0; i < item.Count; i++)
                        Open(Packs.Find(item.Id)!);
                    break;
                case GoodsKind.Pass:
                    player = player with { Pass = player.Pass with { HasPremium = true } };
                    rewards.Passes.Add(item.Id);
                    break;
                default:
                    player = player with { Cosmetics = player.Cosmetics.Add(new OwnedCosmetic(item.Id, false)) };
                    // The kind is cast by its number, so both enums need the same numbers for
                    // cosmetics.
                    rewards.Cosmetics.Add(new CosmeticReward { Id = item.Id, Type = (CosmeticReward.Types.Type)item.Kind });
                    break;
            }
        }
        rewards.StartingCollectionValue = before.PointsIn(world, season ?? world.Running.Number);
        return (player, rewards);

        void Earn(string currency, int amount)
        {
            // The message tells what arrived, as Earn answers it, and sums it when a currency
            // comes twice.
            player = player.Earn(currency, amount, out var arrived);
            rewards.Currency[currency] = rewards.Currency.GetValueOrDefault(currency) + arrived;
        }

        void Open(Pack pack)
        {
            var content = new BundleRewards();
            // The dice are named once for each pack, by the cards held before it: 40 cards give
            // "pack after 40 cards". CompletePrints is asked again for each card, because Add has
            // changed the player since.
            foreach (var drawn in world.Open(pack, options.Dice($"pack after {player.Cards.Count} cards")))
                Add(content, player.CompletePrints(world).Contains(drawn.Card.Id)
                    ? drawn with { Card = world.Cards[drawn.Card.Variant!.ParentId] }
                    : drawn);
            rewards.Packs.Add(new PackRewards { PackId = pack.Id, Rewards = content });
        }

        void Add(BundleRewards bundle, DrawnCard drawn)
        {
            var id = drawn.Card.Id;
            season ??= drawn.Card.Season;
            // Asked before the card is added, so of two new copies the first brings points and the
            // second only raises the count to 2.
            if (!player.Owns(id))
                bundle.CollectionValueDeltas[id] = new() { PointsDelta = Economy.CollectionPoints(drawn.Card) };
            bundle.Cards[id] = bundle.Cards.GetValueOrDefault(id) + 1;
            player = player with { Cards = player.Cards.Add(new OwnedCard(Guid.NewGuid().ToString("N"), id, drawn.Printable)) };
        }
    }
}

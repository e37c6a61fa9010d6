/*
 * Flattens an award into one list in a fixed order: currency, cosmetics, passes, loose cards, then
 * packs, each holding a list of its own. Card ids are looked up in the card service one by one,
 * which is why the reading is asynchronous. Only the contents of a pack are sorted here; the outer
 * list keeps the order in which it was put together.
 */
using System.Reactive.Linq;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Game.Rewards;

/// <summary>Takes an award of the backend apart into rewards. What this client doesn't know is left out.</summary>
sealed class BundleRewardReader(ICardDataService cards, IGameLogger logger)
{
    public async Task<List<BundleRewardData>> BundleRewardsToBundleRewardDataList(BundleRewards bundle)
    {
        List<BundleRewardData> rewards =
        [
            .. MoneyIn(bundle),
            .. bundle.Cosmetics.Select(Read).OfType<SingleRewardData>(),
            .. bundle.Passes.Select(pass => new SingleRewardData(pass, AssetType.PassLarge, RewardType.Pass, 1)),
            .. await CardsIn(bundle),
        ];
        // Packs are read in turn, which keeps the backend's order; one without rewards becomes an
        // empty pack.
        foreach (var pack in bundle.Packs)
            rewards.Add(new PackRewardData(await BundleRewardsToSingleRewardDataList(pack.Rewards ?? new()), pack.PackId));
        return rewards;
    }

    /// <summary>A pack holds money and cards, the best one last.</summary>
    async Task<List<SingleRewardData>> BundleRewardsToSingleRewardDataList(BundleRewards pack) =>
        [.. MoneyIn(pack).Concat(await CardsIn(pack)).Order<SingleRewardData>(BundleRewardComparer.Instance)];

    static IEnumerable<SingleRewardData> MoneyIn(BundleRewards bundle) =>
        bundle.Currency.Select(money => new SingleRewardData(money.Key, AssetType.CurrencyLarge, RewardType.Currency, money.Value));

    async Task<List<SingleRewardData>> CardsIn(BundleRewards bundle)
    {
        var rewards = new List<SingleRewardData>();
        foreach (var (id, count) in bundle.Cards)
        {
            // A null card drops the id with all its copies.
            if (await cards.GetCard(id).FirstAsync() is not { } card)
                continue;

            // The points belong to the id as a whole, so the first copy carries them and the
            // others carry 0: three copies with a delta of 50 give 50, 0, 0.
            var delta = bundle.CollectionValueDeltas.GetValueOrDefault(id)?.PointsDelta ?? 0;
            for (var copy = 0; copy < count; copy++)
                rewards.Add(new SingleRewardData(card, copy == 0 ? delta : 0));
        }

        return rewards;
    }

    /// <summary>
    /// Null for a kind without a picture type; the caller's OfType then drops it.
    /// </summary>
    SingleRewardData? Read(CosmeticReward cosmetic)
    {
        AssetType? picture = cosmetic.Type switch
        {
            CosmeticReward.Types.Type.Avatar => AssetType.Avatar,
            CosmeticReward.Types.Type.Ball => AssetType.Ball,
            CosmeticReward.Types.Type.Banner => AssetType.Banner,
            CosmeticReward.Types.Type.CardBack => AssetType.CardBack,
            _ => null,
        };
        if (picture is { } type)
            return new SingleRewardData(cosmetic.Id, type, RewardType.Cosmetic, 1);

        logger.Warning($"Unhandled cosmetic reward type: {cosmetic.Id} - {cosmetic.Type}");
        return null;
    }
}

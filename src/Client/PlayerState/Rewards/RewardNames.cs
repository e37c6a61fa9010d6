/*
 * Builds the text that names a reward from its asset type, asset id and count. Of chooses between
 * three forms: an amount of a currency, several of one thing, and one thing alone; OfOne finds the
 * name that the last two share. The tables lead from ids and reward types to text keys.
 * SingleRewardData calls Of for the description of an item, with the id of its picture as the
 * asset id.
 */
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>What rewards are called in the player's language. The backend only tells their ids.</summary>
public static class RewardNames
{
    static readonly BaseMapping<string, LocalizedString> Amounts = new("", "rewards.amounts.other",
        new("GOLD", "rewards.amounts.gold"),
        new("TICKET", "rewards.amounts.tickets"));

    /// <summary>
    /// Keyed by the asset id of a pack: three of PACK_STAR become "rewards.names.several" with 3
    /// and the text of "rewards.packs.star".
    /// </summary>
    static readonly BaseMapping<string, LocalizedString> Packs = new("", "rewards.types.pack",
        new("PACK_STARTER", "rewards.packs.starter"),
        new("PACK_23_DAILY", "rewards.packs.free"),
        new("PACK_SEASON", "rewards.packs.season"),
        new("PACK_KEEPER", "rewards.packs.keeper"),
        new("PACK_TEAM", "rewards.packs.team"),
        new("PACK_STAR", "rewards.packs.star"),
        new("PACK_ARCHIVE", "rewards.packs.archive"),
        new("PACK_PERFORMER", "rewards.packs.performer"));

    public static BaseMapping<RewardType, LocalizedString> RewardTypeToLocalizedStringMapping { get; } = new(
        RewardType.Consumable, "rewards.types.item",
        new(RewardType.CardPack, "rewards.types.pack"),
        new(RewardType.Card, "rewards.types.card"),
        new(RewardType.Currency, "rewards.types.currency"),
        new(RewardType.Cosmetic, "rewards.types.cosmetic"),
        new(RewardType.Pass, "rewards.types.pass"));

    /// <summary>"40 coins", "Star pack", "3 × Season pack", "Avatar".</summary>
    public static LocTextData Of(BundleRewardItem item) => item switch
    {
        { AssetType: AssetType.Currency or AssetType.CurrencyLarge } => OfAmount(item.AssetId, item.Count),
        { Count: > 1 } => new("rewards.names.several", item.Count, OfOne(item)),
        _ => OfOne(item),
    };

    /// <summary>"1 coin", "3 tickets".</summary>
    public static LocTextData OfAmount(string currencyId, int amount) => new(Amounts.GetDataForId(currencyId), amount);

    /// <summary>
    /// The arms are tried from top to bottom: packs, characters and passes are settled before the
    /// cosmetic names are asked, and an asset type for which those give an empty text ends as a
    /// general item.
    /// </summary>
    static LocalizedString OfOne(BundleRewardItem item) => item.AssetType switch
    {
        AssetType.Pack => Packs.GetDataForId(item.AssetId),
        AssetType.Character => RewardTypeToLocalizedStringMapping.GetDataForId(RewardType.Card),
        AssetType.Pass or AssetType.PassLarge => RewardTypeToLocalizedStringMapping.GetDataForId(RewardType.Pass),
        _ when CosmeticNames.AssetTypeToLocalizedStringMapping.GetDataForId(item.AssetType) is { IsEmpty: false } name => name,
        _ => RewardTypeToLocalizedStringMapping.GetDataForId(RewardType.Consumable),
    };
}

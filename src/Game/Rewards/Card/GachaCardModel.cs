/*
 * Pairs a reward with a card back and derives what the front shows: a footballer or an item's
 * picture, and the sort of heading and subheading. Both sorts follow from the reward type alone,
 * and GachaCardViewModel turns them into texts.
 */
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Rewards;
using FilterTier = Fieldmark.Client.PlayerState.Inventory.CardTier;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Card;

/// <summary>A reward as a card with two sides.</summary>
public sealed record GachaCardModel(SingleRewardData Data, string? CardBackId)
{
    public enum HeadingTypes
    {
        None = 0,
        RewardType = 1,
        Currency = 2,
    }

    public enum SubheadingTypes
    {
        None = 0,
        Amount = 1,
        AssetType = 2,
        Unlocked = 3,
    }

    /// <summary>None for an item.</summary>
    public FullCardModel? CardModel { get; } = Data.CardData is { } card ? new(card) : null;

    /// <summary>None for a footballer.</summary>
    public BundleRewardImageModel? Image => Data.ImageId is { } id ? new(id, Data.AssetType) : null;

    /// <summary>None for an item.</summary>
    public LocTextData? TierName => Data.CardData is { } card
        ? new(FilterNames.TierNamesOf(card.Season).GetDataForId((FilterTier)(card.Tier - CardTier.Base)), (int)card.Tier)
        : default(LocTextData?);

    /// <summary>
    /// Currency asks for the name of the very currency; GachaCardViewModel falls back to the name
    /// of the reward type when its table lacks the id. None leaves the heading empty.
    /// </summary>
    public HeadingTypes HeadingType => Data.RewardType switch
    {
        RewardType.Currency or RewardType.Consumable => HeadingTypes.Currency,
        RewardType.Cosmetic or RewardType.Pass => HeadingTypes.RewardType,
        _ => HeadingTypes.None,
    };

    /// <summary>
    /// Only currency and consumables show their number. A pass, read with amount 1, says that it is
    /// unlocked instead.
    /// </summary>
    public SubheadingTypes SubheadingType => Data.RewardType switch
    {
        RewardType.Currency or RewardType.Consumable => SubheadingTypes.Amount,
        RewardType.Cosmetic => SubheadingTypes.AssetType,
        RewardType.Pass => SubheadingTypes.Unlocked,
        _ => SubheadingTypes.None,
    };
}

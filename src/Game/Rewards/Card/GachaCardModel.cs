using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;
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
    /// <summary>None for an item.</summary>
    public FullCardModel? CardModel { get; } = Data.CardData is { } card ? new(card) : null;

    /// <summary>None for a footballer.</summary>
    public BundleRewardImageModel? Image => Data.ImageId is { } id ? new(id, Data.AssetType) : null;

    /// <summary>None for an item.</summary>
    public LocTextData? TierName => Data.CardData is { } card
        ? new(FilterNames.TierNamesOf(card.Season).GetDataForId((FilterTier)(card.Tier - CardTier.Base)), (int)card.Tier)
        : default(LocTextData?);

    public LocalizedString Heading =>
        IsAmount && Currencies.IdToCurrencyDefinitionMapping.GetDataForId(Data.ImageId ?? "") is { } currency
            ? currency.LocString
            : RewardNames.RewardTypeToLocalizedStringMapping.GetDataForId(Data.RewardType);

    public LocTextData Subheading => Data.RewardType switch
    {
        RewardType.Cosmetic => CosmeticNames.AssetTypeToLocalizedStringMapping.GetDataForId(Data.AssetType),
        RewardType.Pass => "rewards.opening.unlocked",
        _ => new LocTextData("rewards.opening.amount", Data.Amount),
    };

    bool IsAmount => Data.RewardType is RewardType.Currency or RewardType.Consumable;
}

using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>One card, or an item that has a picture: money, a cosmetic, a pass.</summary>
public sealed record SingleRewardData : BundleRewardData
{
    public SingleRewardData(CardData cardData, int collectionValueDelta)
    {
        (CardData, RewardType, Amount, CollectionValueDelta) = (cardData, RewardType.Card, 1, collectionValueDelta);
        Description = new("rewards.names.footballer", cardData.FirstName, cardData.SecondName);
    }

    public SingleRewardData(string imageId, AssetType assetType, RewardType rewardType, int amount)
    {
        (ImageId, AssetType, RewardType, Amount) = (imageId, assetType, rewardType, amount);
        Description = RewardNames.Of(new(imageId, assetType, amount));
    }

    public override CardTier Tier => CardData?.Tier ?? CardTier.Base;

    /// <summary>None for an item.</summary>
    public CardData? CardData { get; }

    /// <summary>None for a card.</summary>
    public string? ImageId { get; }

    public AssetType AssetType { get; }

    public RewardType RewardType { get; }

    public LocTextData Description { get; }

    public int Amount { get; }

    /// <summary>What it adds to the score of the collection: only the first copy of a card does.</summary>
    public int CollectionValueDelta { get; }
}

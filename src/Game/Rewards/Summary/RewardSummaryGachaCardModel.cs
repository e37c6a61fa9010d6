using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Summary;

/// <summary>A reward in the summary, with the words below it.</summary>
public sealed record RewardSummaryGachaCardModel(GachaCardModel GachaCardModel)
{
    public LocTextData RewardString => GachaCardModel.Data.Description;

    public bool IsNew => GachaCardModel.Data.CollectionValueDelta != 0;
}

using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Rewards.Summary;

/// <summary>All that the player was given, in the order in which it was presented.</summary>
public sealed class RewardSummaryGachaCardContainerModel : BaseContainerModel<RewardSummaryGachaCardModel>
{
    public RewardSummaryGachaCardContainerModel(IEnumerable<SingleRewardData> rewards, string? cardBackId) =>
        Models = [.. rewards.Select(reward => new RewardSummaryGachaCardModel(new(reward, cardBackId)))];
}

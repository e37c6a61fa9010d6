using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>One of the prizes of a step.</summary>
/// <param name="Locked">The player hasn't reached the step.</param>
public sealed record RewardBracketPrizeModel(BundleRewardItem Item, bool Locked)
{
    public int Amount => Item.Count;
}

/// <summary>What a step wins.</summary>
public sealed class RewardBracketPrizeContainerModel : BaseContainerModel<RewardBracketPrizeModel>
{
    public RewardBracketPrizeContainerModel(IEnumerable<BundleRewardItem> rewards, bool locked) =>
        Models = [.. rewards.Select(item => new RewardBracketPrizeModel(item, locked))];
}

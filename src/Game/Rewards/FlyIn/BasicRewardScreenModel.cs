using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>One small reward to fly.</summary>
/// <param name="Target">Where it counts; null when that is not on the stage.</param>
/// <param name="OnComplete">Called when the first item has arrived.</param>
public sealed record BasicRewardScreenModel(BasicRewardConfig Config, int Amount, RewardTarget? Target, Action OnComplete)
{
    /// <summary>What it is for; none where that goes without saying.</summary>
    public string? Name { get; init; }
}

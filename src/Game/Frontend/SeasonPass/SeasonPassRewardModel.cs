using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>One thing that a level gives.</summary>
/// <param name="IsWaiting">It has been claimed, and the answer is on its way.</param>
/// <param name="OnPressed">Claims all that the level gives on this track.</param>
public sealed record SeasonPassRewardModel(BundleRewardItem Item, SeasonPassRewardState RewardState, bool IsWaiting, Action OnPressed)
{
    /// <summary>The first of those that can be taken, which the player's eye should fall on.</summary>
    public bool IsNext { get; init; }
}

/// <summary>What a level gives on one track.</summary>
public sealed class SeasonPassRewardContainerModel : BaseContainerModel<SeasonPassRewardModel>;

using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>Shows the player what he was given. Rewards that the backend announces come up by themselves.</summary>
public interface IGachaRewardsService
{
    /// <summary>Opens the reward screen, and ends once it has been asked for. The screen acknowledges the command.</summary>
    /// <param name="uiCommandId">The command that brought the rewards; empty when there is none.</param>
    /// <param name="returnURL">Where the player goes afterwards; without one, back.</param>
    Task ShowRewardSequence(string uiCommandId, BundleRewards rewardsAwarded, string? returnURL);

    /// <summary>The player has seen the rewards of this command.</summary>
    void RewardSequenceFinished(string id);

    /// <summary>The screen has gone before the player was done with it, so the command is due again.</summary>
    void RewardSequenceInterrupted(string id);
}

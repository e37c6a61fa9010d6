namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>What can be done with a reward of the pass.</summary>
public enum SeasonPassRewardState
{
    Claimed = 0,
    Claimable = 1,

    /// <summary>Reached, but only for owners of the pass.</summary>
    ClaimableWithPass = 2,
    Locked = 3,
}

namespace Fieldmark.Client.PlayerState.Challenges;

/// <summary>The season pass. Every stream yields at once.</summary>
public interface IChallengeEventService
{
    /// <summary>The pass that is on or comes next; null when there is none.</summary>
    IObservable<ChallengeEventData?> OnChallengeEventDataChanged { get; }

    IObservable<bool> HasUnclaimedRewards { get; }

    /// <summary>The id of the reward that is being claimed; null while there is none.</summary>
    IObservable<string?> Claiming { get; }

    /// <summary>Does nothing while another claim is under way.</summary>
    void ClaimReward(string eventId, string rewardTrackId, string rewardId);

    /// <summary>Notes that the player wants the pass. It is bought in the store.</summary>
    void BuyPass();
}

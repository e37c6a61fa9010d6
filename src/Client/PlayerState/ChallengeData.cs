using Message = Games.Corvane.TesselMobilePresentation.V1.ChallengeInstance;

namespace Fieldmark.Client.PlayerState;

/// <summary>The player's daily challenges.</summary>
/// <param name="ReplacementsRemaining">How many of them may still be exchanged.</param>
public sealed record ChallengeData(int ReplacementsRemaining, DateTime NextReplacementAvaliable, ChallengeInstance[] ChallengeInstances);

/// <summary>A challenge, and how far the player is.</summary>
/// <param name="CooldownTime">When the next challenge takes the place of one that is done.</param>
public readonly record struct ChallengeInstance(
    string Id, string Title, string Description, int Target, int Value, int RewardXp, ChallengeState State, DateTime CooldownTime)
{
    public static ChallengeInstance From(Message message) => new(
        message.Id, message.DisplayName, message.DisplayDescription, message.Target, message.Value, message.RewardXp,
        (ChallengeState)message.State,
        message.CooldownEnds.Required());
}

/// <summary>What can be done with a challenge.</summary>
public enum ChallengeState
{
    Unspecified = 0,
    Active = 1,
    Claimable = 2,
    Complete = 3,
    Cooldown = 4,
}

namespace Fieldmark.Client.PlayerState.Challenges;

/// <summary>The small tasks that fill the season pass. Every stream yields at once.</summary>
public interface IChallengeService
{
    /// <summary>Null until they have arrived.</summary>
    IObservable<ChallengeData?> Challenges { get; }

    /// <summary>The id of the challenge that is being replaced; null while there is none.</summary>
    IObservable<string?> Replacing { get; }

    /// <summary>A challenge that has brought this much experience, each once; null when that can't be said.</summary>
    ChallengeInstance? TakeFinished(int xp);

    /// <summary>Does nothing while another replacement is under way.</summary>
    void ReplaceChallenge(string challengeId);
}

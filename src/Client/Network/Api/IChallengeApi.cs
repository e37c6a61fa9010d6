/*
 * Declares how the player swaps one challenge for another.
 */
using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The player's challenges.</summary>
public interface IChallengeApi
{
    IObservable<Unit> ReplaceChallenge(string challengeId);
}

/*
 * Asks for one challenge, picked by its id, to be replaced.
 */
using System.Reactive;

namespace Fieldmark.Game.Network.Api;

/// <summary>The player's challenges.</summary>
public interface IChallengeApi
{
    IObservable<Unit> ReplaceChallenge(string challengeId);
}

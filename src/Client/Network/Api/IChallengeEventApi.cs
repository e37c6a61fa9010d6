using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>The season pass that challenges fill.</summary>
public interface IChallengeEventApi
{
    IObservable<Unit> ClaimReward(string eventId, string rewardTrackId, string rewardId);
}

/*
 * Claims one reward of a challenge event, named by event, track and reward together. All three ids
 * are plain strings, so the compiler won't notice when a caller swaps them.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.ChallengeEvent.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IChallengeEventApi"/>
public sealed class ChallengeEventApi : BaseApi<ChallengeEventService.ChallengeEventServiceClient>, IChallengeEventApi
{
    public IObservable<Unit> ClaimReward(string eventId, string rewardTrackId, string rewardId) =>
        Do(options => Client.ClaimRewardAsync(new() { EventId = eventId, RewardTrackId = rewardTrackId, RewardId = rewardId }, options));

    protected override ChallengeEventService.ChallengeEventServiceClient CreateClient(ChannelBase channel) => new(channel);
}

/*
 * Asks the backend to replace the challenge with the given id; the Unit that comes back doesn't
 * say which challenge took its place.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Challenge.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IChallengeApi"/>
public sealed class ChallengeApi : BaseApi<ChallengeService.ChallengeServiceClient>, IChallengeApi
{
    public IObservable<Unit> ReplaceChallenge(string challengeId) =>
        Do(options => Client.ReplaceChallengeAsync(new() { ChallengeId = challengeId }, options));

    protected override ChallengeService.ChallengeServiceClient CreateClient(ChannelBase channel) => new(channel);
}

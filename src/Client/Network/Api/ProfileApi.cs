/*
 * Sets the player's display name with one unary call under the usual deadline; a refusal reaches
 * the subscriber as an error, since the answer itself is dropped.
 */
using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="IProfileApi"/>
public sealed class ProfileApi : BaseApi<ProfileService.ProfileServiceClient>, IProfileApi
{
    public IObservable<Unit> SetDisplayName(string displayName) =>
        Do(options => Client.SetDisplayNameAsync(new() { DisplayName = displayName }, options));

    protected override ProfileService.ProfileServiceClient CreateClient(ChannelBase channel) => new(channel);
}

using Games.Corvane.TesselMobilePresentation.Remoteconfig.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>The part of the configuration that the backend sets.</summary>
public interface IRemoteConfigApi
{
    IObservable<WatchResponse> WatchRemoteConfig();
}

/*
 * Declares how the client fetches its advertising configuration, as a single answer.
 */
using Games.Corvane.TesselMobilePresentation.Advertising.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>How adverts are shown.</summary>
public interface IAdvertisingApi
{
    IObservable<GetConfigResponse> GetConfig();
}

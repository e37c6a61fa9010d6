namespace Fieldmark.Client.Platform;

/// <summary>A machine that has yet to ask its player.</summary>
public sealed class AppTrackingServiceMock : IAppTrackingService
{
    public TrackingAuthorizationStatus GetTrackingAuthorizationStatus() => TrackingAuthorizationStatus.NotDetermined;
}

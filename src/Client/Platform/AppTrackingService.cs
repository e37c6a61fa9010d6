namespace Fieldmark.Client.Platform;

/// <summary>No desktop hands out an id by which adverts could follow anybody, so there is nothing to ask the player.</summary>
public sealed class AppTrackingService : IAppTrackingService
{
    public TrackingAuthorizationStatus GetTrackingAuthorizationStatus() => TrackingAuthorizationStatus.Restricted;
}

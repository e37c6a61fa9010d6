namespace Fieldmark.Client.Platform;

/// <summary>Knows whether the player lets adverts follow them. Only on machines that ask players for that.</summary>
public interface IAppTrackingService
{
    TrackingAuthorizationStatus GetTrackingAuthorizationStatus();
}

public enum TrackingAuthorizationStatus : uint
{
    NotDetermined = 0,
    Restricted = 1,
    Denied = 2,
    Authorized = 3,
}

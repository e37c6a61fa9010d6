namespace Fieldmark.Client.Network;

/// <summary>What a request needs to know about the player before it is sent.</summary>
public enum RequestType
{
    /// <summary>Waits until the player is signed in.</summary>
    AwaitAuthentication = 0,

    /// <summary>Goes at once and never says who the player is.</summary>
    Unauthenticated = 1,

    /// <summary>Goes at once, and says who the player is if that is known.</summary>
    Authenticated = 2,
}

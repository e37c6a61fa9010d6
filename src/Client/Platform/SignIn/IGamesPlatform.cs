namespace Fieldmark.Client.Platform.SignIn;

/// <summary>Whatever the game was installed from, as far as it knows its players.</summary>
public interface IGamesPlatform
{
    /// <summary>Names the platform in account links.</summary>
    string Id { get; }

    bool IsAvailable { get; }

    LocalizedString Name { get; }

    string Icon { get; }

    /// <summary>The platform's word for who the player is; null while the player isn't signed in.</summary>
    string? IdToken { get; }

    /// <param name="isInteractive">Off, it only succeeds if the player doesn't have to do anything.</param>
    Task<SignInStatus> Authenticate(bool isInteractive);

    void SignOut();
}

/// <summary>How a sign-in ended.</summary>
public enum SignInStatus
{
    Success = 0,

    /// <summary>The player would have to do something.</summary>
    UiSignInRequired = 1,
    DeveloperError = 2,
    NetworkError = 3,
    InternalError = 4,
    Canceled = 5,
    AlreadyInProgress = 6,
    Failed = 7,
    NotAuthenticated = 8,
}

using System.Reactive;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Client.PlayerState.Account;

/// <summary>Who is signed in, and the ways in and out. Operations do nothing before their answer is subscribed.</summary>
public interface IProfileService
{
    /// <summary>Empty while nobody is signed in.</summary>
    IObservable<string> PlayerId { get; }

    IObservable<PlayerProfile> PlayerProfile { get; }

    /// <summary>Tells the help desk who asks; empty when there is none.</summary>
    IObservable<string> HelpdeskAuthToken { get; }

    /// <summary>
    /// Completes without a value when the player has that name already, or when it was refused and the player has been told.
    /// </summary>
    IObservable<Unit> SetDisplayName(string playerName);

    /// <summary>Makes an account that this secret opens, and signs in to it.</summary>
    IObservable<Unit> CreateAccount(string authSecret);

    /// <summary>The same with the secret of this device.</summary>
    IObservable<Unit> CreateAccount();

    /// <summary>Deletes the account that is signed in, and what this device remembers of it. Keys to other accounts stay.</summary>
    IObservable<Unit> DeleteAccount();

    /// <summary>The player knows that his account is going.</summary>
    bool IsDeleting { get; }

    /// <summary>The accounts that this secret opens. Whoever asks makes one of them the present one.</summary>
    IObservable<RefreshTokens[]> Login(string authSecret);

    /// <summary>The same with all secrets of this device.</summary>
    IObservable<RefreshTokens[]> Login();

    /// <summary>The same with the player's sign-in on the platform; no accounts while there is none.</summary>
    IObservable<RefreshTokens[]> PlatformLogin();

    /// <summary>Lets the platform open the present account.</summary>
    IObservable<Unit> LinkPlatform();

    IObservable<Unit> UnlinkPlatform();

    /// <summary>Lets the secret of this device open the present account.</summary>
    IObservable<Unit> LinkSecret();

    /// <summary>The accounts that the platform opens, which may be none.</summary>
    IObservable<RefreshTokens[]> GetUsersForLink();

    /// <summary>What there is to say about an account before it is chosen. The present account stays signed in.</summary>
    Task<UserPreviewInfo> GetPreviewInfoForUser(RefreshTokens refreshTokens);

    /// <summary>Whether the platform opens the present account.</summary>
    IObservable<bool> IsConnectedToAccount();

    /// <summary>Signs in to the account that these tokens belong to.</summary>
    void SetRefreshToken(RefreshTokens? token);
}

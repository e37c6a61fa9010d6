using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Game.App.Start;

/// <summary>Where the start stands, as far as the screen shows it.</summary>
public sealed record StartState
{
    public LocalizedString StatusText { get; init; } = StatusStrings.Fallback;

    /// <summary>The start waits for the player to choose an account or to begin with a new one.</summary>
    public bool AccountRequired { get; init; }

    public bool IsSignedIn { get; init; }

    /// <summary>Whether the list of accounts is open.</summary>
    public bool ShowAccountOptions { get; init; }

    /// <summary>The player has just signed in with a platform that opens no account, and is told so.</summary>
    public bool IsPlatformNew { get; init; }

    /// <summary>The accounts that the secret of this device opens.</summary>
    public IReadOnlyList<RefreshTokens> DeviceAccounts { get; init; } = [];

    /// <summary>The accounts that the player's sign-in with the platform opens.</summary>
    public IReadOnlyList<RefreshTokens> PlatformAccounts { get; init; } = [];

    /// <summary>The accounts that were known on this device before this start.</summary>
    public IReadOnlyCollection<string> KnownUserIds { get; init; } = [];

    public bool HasAccounts => DeviceAccounts.Count + PlatformAccounts.Count > 0;
}

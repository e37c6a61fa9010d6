using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Game.App.Start;

/// <summary>How far the start has come, or what the player is asked.</summary>
public sealed record InitScreenModel
{
    public required string BuildInfoString { get; init; }

    public required LocalizedString StatusText { get; init; }

    /// <summary>Nobody is signed in, and the start waits for the player to change that.</summary>
    public bool AccountRequired { get; init; }

    public bool AccountsAvailable { get; init; }

    /// <summary>There only while the player is choosing.</summary>
    public AccountPickerModel? AccountPickerModel { get; init; }

    /// <summary>The player's system still has to ask whether adverts may follow them.</summary>
    public bool AdTrackingRequired { get; init; }

    /// <summary>There only on machines with a platform to sign in with.</summary>
    public PlatformLoginButtonModel? PlatformLoginButtonModel { get; init; }

    /// <summary>There only while the player is told that the platform opens no account yet.</summary>
    public Action? OnPlatformIsNewDismissed { get; init; }

    public Action? OnSelectAccountClicked { get; init; }

    public Action? OnNewAccountClicked { get; init; }
}

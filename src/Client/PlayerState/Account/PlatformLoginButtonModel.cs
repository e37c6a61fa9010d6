namespace Fieldmark.Client.PlayerState.Account;

/// <summary>The sign-in with a platform, as a button shows it.</summary>
/// <param name="ServiceIcon">Names one of the game's icons.</param>
/// <param name="Connected">Whether the platform opens the player's account.</param>
public sealed record PlatformLoginButtonModel(
    LocalizedString ServiceName, string ServiceIcon, bool LoggedIn, bool Connected, Action OnLoginClicked);

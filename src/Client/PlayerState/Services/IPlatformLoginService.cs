namespace Fieldmark.Client.PlayerState.Services;

/// <summary>The player's sign-in with the platform that the game was installed from.</summary>
public interface IPlatformLoginService
{
    /// <summary>Names the platform in account links.</summary>
    string ID { get; }

    /// <summary>Whether this machine has such a platform.</summary>
    bool Available { get; }

    bool CanLogout { get; }

    IObservable<bool> LoggedIn { get; }

    /// <summary>Whether the platform is still asking the player.</summary>
    bool AwaitingLogin { get; }

    /// <summary>Proves to the backend who the player is; null while the player isn't signed in.</summary>
    AccountToken? IdToken { get; }

    /// <param name="silent">Only tries, without asking the player anything.</param>
    void Login(bool silent);

    void Logout();

    LocalizedString GetName();

    /// <summary>Names one of the game's icons.</summary>
    string GetPlatformIcon();
}

/// <summary>A platform's word for who somebody is.</summary>
/// <param name="Source">The platform's <see cref="IPlatformLoginService.ID"/>.</param>
public sealed record AccountToken(string Source, string Token)
{
    /// <summary>Leaves the token out: whatever is printed may end up in a log.</summary>
    public override string ToString() => $"AccountToken of {Source}";
}

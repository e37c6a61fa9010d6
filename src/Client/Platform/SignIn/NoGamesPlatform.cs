namespace Fieldmark.Client.Platform.SignIn;

/// <summary>A game that was simply copied to the machine: there is nobody to sign in with.</summary>
public sealed class NoGamesPlatform : IGamesPlatform
{
    public string Id => "none";

    public bool IsAvailable => false;

    public LocalizedString Name => "account.connect";

    public string Icon => "link";

    public string? IdToken => null;

    public Task<SignInStatus> Authenticate(bool isInteractive) => Task.FromResult(SignInStatus.NotAuthenticated);

    public void SignOut() { }
}

using System.Reactive.Linq;

namespace Fieldmark.Game.Platform;

/// <summary>For machines without a platform to sign in with: nothing is offered, and nobody is ever signed in.</summary>
public sealed class PlatformLoginServiceDummy : IPlatformLoginService
{
    public string ID => "dummy";

    public bool Available => false;

    public bool CanLogout => false;

    public IObservable<bool> LoggedIn { get; } = Observable.Return(false).Concat(Observable.Never<bool>());

    public bool AwaitingLogin => false;

    public AccountToken? IdToken => null;

    public void Login(bool silent) { }

    public void Logout() { }

    public LocalizedString GetName() => "account.connect";

    public string GetPlatformIcon() => "link";
}

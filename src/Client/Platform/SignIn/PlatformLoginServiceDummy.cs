/*
 * Stands in for a platform without contacting one: Login and Logout just publish true or false, at
 * once and whether silent or not. Name and icon come from the options.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform.SignIn;

/// <summary>A platform that lets everybody in and vouches for nobody.</summary>
public sealed class PlatformLoginServiceDummy(PlatformOptions options) : IPlatformLoginService
{
    readonly BehaviorSubject<bool> _loggedIn = new(false);

    public string ID => "dummy";

    public bool Available => true;

    public bool CanLogout => false;

    public IObservable<bool> LoggedIn => _loggedIn.AsObservable();

    public bool AwaitingLogin => false;

    /// <summary>
    /// Stays null even after Login, so being logged in here never yields a token for an account.
    /// </summary>
    public AccountToken? IdToken => null;

    public void Login(bool silent) => _loggedIn.OnNext(true);

    public void Logout() => _loggedIn.OnNext(false);

    public LocalizedString GetName() => options.DummySignInString;

    public string GetPlatformIcon() => options.DummyPlatformIcon;
}

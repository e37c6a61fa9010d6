namespace Fieldmark.Client.Platform.SignIn;

/// <summary>How the game goes about signing in with platforms.</summary>
public sealed record PlatformOptions
{
    /// <summary>The button of a platform that is only there to be tried.</summary>
    public string DummyPlatformIcon { get; init; } = "link";

    public LocalizedString DummySignInString { get; init; } = "account.connect";

    /// <summary>How often a sign-in is tried at the start of the game, unless one succeeds.</summary>
    public int LoginAttemptLimit { get; init; } = 3;
}

using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Platform.SignIn;

// The reasons for which a sign-in with the platform comes to nothing. Each has a text of its own.

public sealed class PlatformLoginAlreadyAuthenticated()
    : ClientException("platform_login_already_authenticated", "already logged in to google play");

public sealed class PlatformLoginCancelled() : ClientException("platform_login_cancelled", "google play sign in was cancelled");

public sealed class PlatformLoginDeveloperError()
    : ClientException("platform_login_developer_error", "google play sign in failed because of a developer error");

public sealed class PlatformLoginFailed() : ClientException("platform_login_failed", "google play sign in failed");

public sealed class PlatformLoginInProgress() : ClientException("platform_login_in_progress", "google play log in already in progress");

public sealed class PlatformLoginUnknownException(SignInStatus status)
    : ClientException("platform_login_unknown_error", $"google play sign in failed: {status}");

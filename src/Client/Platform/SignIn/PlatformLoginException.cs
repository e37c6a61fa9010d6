using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Platform.SignIn;

/// <summary>A sign-in with the platform that came to nothing. Each reason has a text of its own.</summary>
public sealed class PlatformLoginException(string reason, string message) : ClientException($"platform_login_{reason}", message);

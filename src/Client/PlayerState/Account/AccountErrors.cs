using Fieldmark.Client.Errors;

namespace Fieldmark.Client.PlayerState.Account;

/// <summary>The device has no secret to sign in with.</summary>
public sealed class InvalidAuthSecret(string message) : ClientException("invalid_auth_secret", message);

/// <summary>Tokens that open no account, or none at all.</summary>
public sealed class InvalidRefreshToken(string message) : ClientException("invalid_refresh_token", message);

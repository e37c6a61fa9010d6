using Fieldmark.Client.Errors;

namespace Fieldmark.Client.PlayerState.Services;

/// <summary>What opens an account, as its list of links names it.</summary>
/// <param name="ProviderId">Who vouches for the player: a platform's <see cref="IPlatformLoginService.ID"/>, for one.</param>
/// <param name="Value">All of it, as the backend wants it back.</param>
public sealed record AuthKey(string ProviderId, string AuthSecret, string Value)
{
    /// <summary>Leaves the secret out: whatever is printed may end up in a log.</summary>
    public override string ToString() => $"AuthKey of {ProviderId}";
}

public sealed class InvalidAuthKey() : ClientException("invalid_auth_key", "can't get auth key from this string");

public static class PlatformLoginUtils
{
    /// <summary>Reads "provider:secret".</summary>
    public static AuthKey GetAuthKey(string authKey) => authKey.Split(':') is [var provider, var secret, ..]
        ? new(provider, secret, authKey)
        : throw new InvalidAuthKey();
}

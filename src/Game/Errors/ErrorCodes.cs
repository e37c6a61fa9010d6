namespace Fieldmark.Game.Errors;

/// <summary>Codes that the client itself gives to failures of its connection.</summary>
public static class ErrorCodes
{
    public const string NetworkError = "network_error";

    public const string AccessTokenExpired = "auth_token_expired";

    /// <summary>The backend no longer knows the player by the tokens of this device.</summary>
    public const string SignInAgain = "sign_in_again";

    /// <summary>The configuration leads to a backend that must not be talked to in clear text.</summary>
    public const string InsecureCluster = "insecure_cluster";
}

namespace Fieldmark.Game.Errors;

/// <summary>Codes that the error model itself produces.</summary>
public static class ErrorCodes
{
    public const string NetworkError = "network_error";
}

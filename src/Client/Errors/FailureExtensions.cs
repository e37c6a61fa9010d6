namespace Fieldmark.Client.Errors;

/// <summary>Tells a refusal from a call that was lost.</summary>
public static class FailureExtensions
{
    /// <summary>Nobody knows whether such a call has been carried out.</summary>
    public static bool IsUnanswered(this Exception failure) => failure is TimeoutException
        or RequestException { Kind: FailureKind.Unanswered }
        or ClientException { ErrorCode: ErrorCodes.NetworkError or ErrorCodes.RequestTimedOut };
}

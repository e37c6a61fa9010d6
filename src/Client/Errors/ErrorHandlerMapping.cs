namespace Fieldmark.Client.Errors;

/// <summary>Row: the handler that shows errors of this code.</summary>
public sealed record ErrorHandler(ErrorHandlerType Handler = ErrorHandlerType.Generic, string ErrorCode = "");

/// <summary>Which handler shows an error, by its code.</summary>
public sealed record ErrorHandlerMapping(ErrorHandler? FallbackHandler, params ErrorHandler[] ErrorHandlers)
{
    public ErrorHandler? GetErrorHandlerForErrorCode(string? errorCode) =>
        string.IsNullOrEmpty(errorCode)
            ? FallbackHandler
            : ErrorHandlers.FirstOrDefault(row => row.ErrorCode == errorCode) ?? FallbackHandler;
}

namespace Fieldmark.Client.Errors;

/// <summary>Row: what the error screen says about errors of this code.</summary>
public sealed record ErrorInfo(string ErrorCode, LocalizedString Title, LocalizedString Description);

/// <summary>The words of the error screen, by error code.</summary>
public sealed record ErrorCodeMapping(ErrorInfo FallbackInfo, params ErrorInfo[] ErrorInfoList)
{
    public ErrorInfo GetErrorInfoForErrorCode(string? errorCode) =>
        string.IsNullOrEmpty(errorCode) ? FallbackInfo : ErrorInfoList.FirstOrDefault(row => row.ErrorCode == errorCode) ?? FallbackInfo;
}

namespace Fieldmark.Client.Errors;

/// <summary>Row: the popup for errors of this code, and what it says.</summary>
/// <param name="Popup">The address of the popup; without one the error isn't shown.</param>
public sealed record ErrorPopup(string ErrorCode, LocalizedString Title, LocalizedString Description, string Popup);

/// <summary>Popups by error code.</summary>
public sealed record ErrorPopupMapping(ErrorPopup FallbackPopup, params ErrorPopup[] ErrorPopups)
{
    /// <summary>The address of the popup with a sentence and a button.</summary>
    public const string Route = "/frontend/error-popup";

    public ErrorPopup GetErrorPopupForErrorCode(string? errorCode) =>
        string.IsNullOrEmpty(errorCode) ? FallbackPopup : ErrorPopups.FirstOrDefault(row => row.ErrorCode == errorCode) ?? FallbackPopup;
}

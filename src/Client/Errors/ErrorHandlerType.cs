namespace Fieldmark.Client.Errors;

/// <summary>Which handler shows an error.</summary>
public enum ErrorHandlerType
{
    Generic = 0,
    Popup = 1,
}

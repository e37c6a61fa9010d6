namespace Fieldmark.Client.Errors;

/// <summary>A failure that the client itself detects and the player may see.</summary>
public class ClientException(string errorInstance, string errorCode, string message, Exception? inner = null)
    : Exception($"InstanceId=\"{errorInstance}\" ErrorCode=\"{errorCode}\" Message=\"{message}\"", inner)
{
    public ClientException(string errorCode, string message, Exception? inner = null)
        : this(Guid.NewGuid().ToString(), errorCode, message, inner) { }

    public string ErrorInstance { get; } = errorInstance;

    public string ErrorCode { get; } = errorCode;

    /// <summary>The sentence alone, for whoever reads it outside the game.</summary>
    public string Reason { get; } = message;
}

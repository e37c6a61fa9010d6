using Grpc.Core;

namespace Fieldmark.Backend;

/// <summary>Ends a call with an error code that the client has a text for. Nothing has been changed by then.</summary>
public sealed class Refusal(string code, StatusCode status = StatusCode.FailedPrecondition) : Exception(code)
{
    public string Code { get; } = code;

    public StatusCode Status { get; } = status;
}

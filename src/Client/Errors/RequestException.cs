using Corvane.Errors.V1;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;

namespace Fieldmark.Client.Errors;

/// <summary>A failed call to the backend, with what the server said about it.</summary>
public sealed class RequestException(string message, Exception? inner = null) : Exception(message, inner)
{
    const string StatusDetails = "grpc-status-details-bin";

    /// <summary>The library's own words: whoever calls a call off by himself sends a status.</summary>
    const string NoStatus = "No grpc-status found on response";

    public StatusCode ResponseStatus { get; set; }

    public string? ErrorInstance { get; set; }

    public string? ErrorCode { get; set; }

    public FailureKind Kind => KindOf(ResponseStatus, ErrorCode);

    /// <summary>Whether the same call may go well another time.</summary>
    public bool MayPass => Kind is FailureKind.Unanswered or FailureKind.Unable or FailureKind.Closed;

    /// <summary>What else the server told, apart from the error itself.</summary>
    public IReadOnlyList<Any> Details { get; set; } = [];

    /// <summary>
    /// Whether no answer came. The status alone doesn't tell: a connection that ends while a call begins is called an internal error,
    /// and one that doesn't come about in time, or breaks off without a word, a cancellation.
    /// </summary>
    public static bool IsUnanswered(RpcException exception) => !IsUnreadable(exception)
        && (exception.StatusCode == StatusCode.Unavailable
            || exception.Status.DebugException is HttpRequestException or IOException
            || exception.Status.DebugException?.GetBaseException() is TimeoutException
            || exception.Status.Detail?.StartsWith(NoStatus, StringComparison.Ordinal) == true);

    /// <summary>Whether an answer came that is none. It would be no better the next time.</summary>
    static bool IsUnreadable(RpcException exception) =>
        exception.Status.DebugException?.GetBaseException() is InvalidProtocolBufferException;

    /// <summary>
    /// A server that gives a reason of its own has refused, whatever the status. Some reasons concern the whole game, and some say no more
    /// than the status does.
    /// </summary>
    static FailureKind KindOf(StatusCode status, string? errorCode) => errorCode switch
    {
        ErrorCodes.ClientVersion or ErrorCodes.Maintenance or ErrorCodes.SeasonTransition
            or ErrorCodes.BackendChanged or ErrorCodes.BackendUnknown or ErrorCodes.BackendOutdated => FailureKind.Closed,
        ErrorCodes.AccessTokenExpired => FailureKind.SignedOut,
        ErrorCodes.NetworkError => FailureKind.Unanswered,
        ErrorCodes.InvalidData => FailureKind.Refused,
        _ => status switch
        {
            StatusCode.Unavailable or StatusCode.DeadlineExceeded => FailureKind.Unanswered,
            StatusCode.Internal or StatusCode.Unknown
                when errorCode is null or "" or ErrorCodes.Internal or ErrorCodes.NotSaved => FailureKind.Unable,
            StatusCode.Unauthenticated
                when errorCode is null or "" or ErrorCodes.AccessTokenInvalid or ErrorCodes.RefreshTokenInvalid or ErrorCodes.AccountDeleted =>
                FailureKind.SignedOut,
            _ => FailureKind.Refused,
        },
    };

    public static RequestException From(RpcException exception)
    {
        // The game itself may have refused to talk to whoever answers.
        var stranger = exception.Status.DebugException?.GetBaseException() as ClientException;
        // A server that can't be reached says nothing about itself, whatever a proxy on the way adds.
        var code = stranger != null ? stranger.ErrorCode
            : IsUnreadable(exception) ? ErrorCodes.InvalidData
            : IsUnanswered(exception) || exception.StatusCode == StatusCode.DeadlineExceeded ? ErrorCodes.NetworkError
            : null;
        var instance = stranger?.ErrorInstance;
        var details = new List<Any>();

        if (code == null && exception.Trailers.LastOrDefault(entry =>
            entry.Key == StatusDetails && entry.IsBinary) is { ValueBytes: { Length: > 0 } bytes })
            foreach (var detail in Read(bytes))
                if (detail.TryUnpack<Error>(out var error))
                    (code, instance) = (error.ErrorCode, error.InstanceId);
                else
                    details.Add(detail);

        if (string.IsNullOrEmpty(instance))
            instance = Text("error_instance") ?? instance;
        if (string.IsNullOrEmpty(code))
            code = Text("error_code") ?? code;

        return new RequestException($"InstanceId=\"{instance}\" ErrorCode=\"{code}\"", exception)
        {
            ResponseStatus = exception.StatusCode,
            ErrorInstance = instance,
            ErrorCode = code,
            Details = details,
        };

        // Whoever answered with something else has still answered: the texts beside it may say why.
        static IEnumerable<Any> Read(byte[] bytes)
        {
            try
            {
                return Google.Rpc.Status.Parser.ParseFrom(bytes).Details;
            }
            catch (InvalidProtocolBufferException)
            {
                return [];
            }
        }

        string? Text(string key) => exception.Trailers.LastOrDefault(entry => entry.Key == key && !entry.IsBinary)?.Value;
    }
}

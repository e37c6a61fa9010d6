using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Client.Errors;

/// <summary>What is known about one error by the time it is shown.</summary>
/// <param name="Instance">Names this one occurrence.</param>
public readonly record struct ErrorDisplay(string Instance, string? Code, string Description, IReadOnlyList<Any>? Details)
{
    /// <summary>The first link of the chain that carries a code of its own decides.</summary>
    public static ErrorDisplay FromException(Exception ex)
    {
        while (true)
        {
            switch (ex)
            {
                case RequestException request:
                    return new(OrNew(request.ErrorInstance), request.ErrorCode, request.Message, request.Details);
                case ClientException client:
                    return new(OrNew(client.ErrorInstance), client.ErrorCode, client.Message, null);
                case TimeoutException:
                    return new(OrNew(null), ErrorCodes.NetworkError, ex.Message, null);
            }
            if (ex.InnerException == null)
                return new(OrNew(null), null, ex.Message, null);
            ex = ex.InnerException;
        }
    }

    static string OrNew(string? instance) => string.IsNullOrEmpty(instance) ? Guid.NewGuid().ToString() : instance;
}

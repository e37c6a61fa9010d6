using Grpc.Core;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>What every refusal must be like.</summary>
public static class Refused
{
    public static async Task With(string code, Func<Task> call)
    {
        var failure = await Assert.ThrowsAsync<RpcException>(call);
        Assert.Equal(code, failure.Trailers.GetValue("error_code"));
        Assert.True(Guid.TryParse(failure.Trailers.GetValue("error_instance"), out _));
        // The client takes these two for a lost connection, and repeats the call.
        Assert.NotEqual(StatusCode.Unavailable, failure.StatusCode);
        Assert.NotEqual(StatusCode.DeadlineExceeded, failure.StatusCode);
    }
}

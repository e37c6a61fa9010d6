/*
 * Checks how a failed gRPC call becomes a RequestException, and how a chain of exceptions becomes
 * what the player is shown. From builds the failure with the trailers a server would send, and
 * Details packs messages for the binary one, so that the tests can set the two sources of a code
 * against each other.
 */
using Corvane.Errors.V1;
using Fieldmark.Client.Errors;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Xunit;

namespace Fieldmark.Game.Tests.Errors;

public class ErrorModelTests
{
    static RequestException From(StatusCode code, Google.Rpc.Status? details, params (string Key, string Value)[] texts)
    {
        var trailers = new Metadata();
        // Null leaves the binary trailer out, whereas Details() without arguments sends one that
        // holds no messages.
        if (details != null)
            trailers.Add("grpc-status-details-bin", details.ToByteArray());
        foreach (var (key, value) in texts)
            trailers.Add(key, value);
        return RequestException.From(new RpcException(new Status(code, "detail"), trailers));
    }

    static Google.Rpc.Status Details(params IMessage[] details) => new() { Details = { details.Select(Any.Pack) } };

    [Fact]
    public void The_last_error_among_the_details_counts_and_the_others_are_kept()
    {
        var error = From(StatusCode.Internal, Details(
            new Error { ErrorCode = "first", InstanceId = "1" },
            new StringValue { Value = "more" },
            new Error { ErrorCode = "second", InstanceId = "2" }));
        // The second Error wins over the first. Assert.Single below shows that neither of them
        // stays in error.Details, which keeps the StringValue.
        Assert.Equal(("second", "2", StatusCode.Internal), (error.ErrorCode, error.ErrorInstance, error.ResponseStatus));
        Assert.Equal("more", Assert.Single(error.Details).Unpack<StringValue>().Value);
        Assert.Equal("InstanceId=\"2\" ErrorCode=\"second\"", error.Message);
    }

    [Theory]
    [InlineData(StatusCode.Unavailable, "network_error")]
    [InlineData(StatusCode.DeadlineExceeded, "network_error")]
    [InlineData(StatusCode.Internal, "other")]
    public void An_unreachable_server_is_a_network_error_whatever_the_trailers_say(StatusCode status, string code)
    {
        // The status overrules the code "other" for Unavailable and DeadlineExceeded, but the
        // instance 42 is still taken from the trailers.
        var error = From(status, null, ("error_code", "other"), ("error_instance", "42"));
        Assert.Equal((code, "42"), (error.ErrorCode, error.ErrorInstance));
    }

    [Fact]
    public void Empty_codes_in_the_details_give_way_to_the_text_trailers()
    {
        // A protobuf string that isn't set is empty, not null, so new Error() brings two empty
        // strings. With no code from either source the result is null.
        var error = From(StatusCode.Internal, Details(new Error()), ("error_code", "text"));
        Assert.Equal(("text", ""), (error.ErrorCode, error.ErrorInstance));
        Assert.Null(From(StatusCode.Internal, Details()).ErrorCode);
    }

    [Fact]
    public void What_is_shown_comes_from_the_first_link_that_has_a_code()
    {
        // The empty first argument is the instance, for which the display makes up a Guid.
        var client = new ClientException("", "client", "text");
        var shown = ErrorDisplay.FromException(new AggregateException("outer", new InvalidOperationException("middle", client)));
        Assert.Equal(("client", client.Message), (shown.Code, shown.Description));
        Assert.True(Guid.TryParse(shown.Instance, out _));

        Assert.Equal("network_error", ErrorDisplay.FromException(new Exception("outer", new TimeoutException())).Code);

        // Without a code in the chain, the innermost message is shown.
        var plain = ErrorDisplay.FromException(new Exception("outer", new Exception("inner")));
        Assert.Equal((null, "inner"), (plain.Code, plain.Description));
    }
}

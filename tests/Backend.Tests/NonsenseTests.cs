using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Whatever a peer sends is refused with a code, or done; it never trips the backend.</summary>
public sealed class NonsenseTests
{
    static readonly string[] Texts = ["", " ", "a\uFFFE", "\0", "-1", "../..", "deck-0", "GOLD", "USD", "2026-99", "' or 1", new('9', 300)];
    static readonly int[] Numbers = [0, 1, -1, 7, int.MaxValue, int.MinValue];

    [Fact]
    public async Task No_call_answers_nonsense_with_an_internal_error()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var methods = typeof(FrontendService).Assembly.GetTypes()
            .Select(type => type.GetProperty("Descriptor")?.GetMethod is { IsStatic: true } get ? get.Invoke(null, null) : null)
            .OfType<ServiceDescriptor>().SelectMany(service => service.Methods)
            .Where(method => !method.IsClientStreaming && method.Name != "DeleteAccount").ToArray();
        Assert.True(methods.Length > 40);
        var dice = new Random(1);
        var tripped = new List<string>();
        foreach (var method in methods)
            await Task.WhenAll(Enumerable.Range(0, 40).Select(_ => Nonsense(method.InputType, dice, 0)).ToArray().Select(async request =>
            {
                if (await Trips(client, method, request))
                    lock (tripped)
                        tripped.Add($"{method.FullName} {request}");
            }));
        Assert.Equal("", string.Join('\n', tripped.DistinctBy(call => call.Split(' ')[0])));
    }

    static async Task<bool> Trips(TestClient client, MethodDescriptor method, IMessage request)
    {
        var bytes = Marshallers.Create<byte[]>(message => message, message => message);
        var called = new Method<byte[], byte[]>(MethodType.ServerStreaming, method.Service.FullName, method.Name, bytes, bytes);
        // Some streams have nothing to say, which is no fault.
        var options = new CallOptions(deadline: DateTime.UtcNow.AddSeconds(method.IsServerStreaming ? 0.5 : 30));
        try
        {
            using var call = client.Calls.AsyncServerStreamingCall(called, null, options, request.ToByteArray());
            await call.ResponseStream.MoveNext();
            return false;
        }
        catch (RpcException failure)
        {
            return failure.Trailers.Any(entry => entry is { IsBinary: false, Value: "internal_error" });
        }
    }

    static IMessage Nonsense(MessageDescriptor type, Random dice, int depth)
    {
        var message = type.Parser.ParseFrom(ByteString.Empty);
        foreach (var field in type.Fields.InFieldNumberOrder().Where(field => !field.IsMap && dice.Next(4) > 0))
        {
            object? value = field.FieldType switch
            {
                FieldType.String => Texts[dice.Next(Texts.Length)],
                FieldType.Int32 => Numbers[dice.Next(Numbers.Length)],
                FieldType.Int64 => (long)Numbers[dice.Next(Numbers.Length)] * int.MaxValue,
                FieldType.Bool => true,
                FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, Numbers[dice.Next(Numbers.Length)]),
                FieldType.Message when depth < 3 && field.MessageType.File.Name != "google/protobuf/wrappers.proto" =>
                    Nonsense(field.MessageType, dice, depth + 1),
                _ => null,
            };
            if (value != null && field.IsRepeated)
                ((System.Collections.IList)field.Accessor.GetValue(message)).Add(value);
            else if (value != null)
                field.Accessor.SetValue(message, value);
        }
        return message;
    }
}

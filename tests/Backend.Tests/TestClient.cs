using System.Buffers.Text;
using System.Text.Json;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Grpc.Core;
using Grpc.Core.Interceptors;
using Grpc.Net.Client;
using Commands = Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Backend.Tests;

/// <summary>One device: a connection of its own, signed in as a player.</summary>
public sealed class TestClient : IDisposable
{
    readonly GrpcChannel _channel;
    readonly int _port;

    public TestClient(int port)
    {
        _port = port;
        _channel = GrpcChannel.ForAddress($"http://127.0.0.1:{port}");
        Calls = _channel.Intercept(headers =>
        {
            foreach (var (name, value) in Headers)
                headers.Add(name, value);
            return headers;
        });
    }

    /// <summary>Sent with every call.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>To make any other service's client on.</summary>
    public CallInvoker Calls { get; }

    public AuthService.AuthServiceClient Auth => new(Calls);

    public string Token => Headers["zqv-auth"];

    /// <summary>The id of the signed-in player, which anybody can read in the token.</summary>
    public string Id => JsonDocument.Parse(Base64Url.DecodeFromChars(Token.Split('.')[1])).RootElement.GetProperty("sub").GetString()!;

    public void SignIn(string token) => Headers["zqv-auth"] = token;

    /// <summary>Another device with the same player.</summary>
    public TestClient SecondDevice() => On(_port);

    /// <summary>The same device, connected anew.</summary>
    public TestClient On(int port)
    {
        var other = new TestClient(port);
        foreach (var (name, value) in Headers)
            other.Headers.Add(name, value);
        return other;
    }

    public Watching<WatchResponse> Watch() => new(new FrontendService.FrontendServiceClient(Calls).Watch(new()));

    public Watching<Commands.WatchResponse> WatchCommands() =>
        new(new Commands.UICommandService.UICommandServiceClient(Calls).Watch(new()));

    /// <summary>All cards of the player, as a new stream tells them.</summary>
    public async Task<List<CardInstance>> Cards()
    {
        using var call = new FrontendService.FrontendServiceClient(Calls).WatchCardInventory(new());
        var cards = new List<CardInstance>();
        await foreach (var piece in call.ResponseStream.ReadAllAsync())
        {
            cards.AddRange(piece.CardInventory.CardInstances);
            if (piece.State.End)
                break;
        }
        return cards;
    }

    public void Dispose() => _channel.Dispose();
}

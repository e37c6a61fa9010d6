/*
 * Breaks connections in three ways while calls are open and checks that the backend logs nothing
 * at all. HangUp opens a channel whose sockets it keeps hold of, starts watches and searches on
 * it, and then lets the channel close in good order, closes the sockets under it, or resets them.
 * The log is read only after the backend has ended, so words that come late or during its end
 * count too.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Grpc.Core.Interceptors;
using Grpc.Net.Client;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Players close their games and lines fail all day. None of that is worth a word, or nobody would find what is.</summary>
public sealed class HangUpTests
{
    [Fact]
    public async Task A_client_that_hangs_up_is_no_failure()
    {
        using var folder = new TemporaryFolder();
        var log = new ConcurrentQueue<string>();
        await using (var backend = await LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false, Log = new LineLog(log.Enqueue) }))
        {
            // All three run against one backend, so what one leaves behind is still there for the
            // next.
            foreach (var how in new[] { "closed", "dropped", "reset" })
                await HangUp(backend, how);
        }
        Assert.True(log.IsEmpty, string.Join("\n\n", log));
    }

    static async Task HangUp(LocalBackend backend, string how)
    {
        var sockets = new ConcurrentBag<Socket>();
        var handler = new SocketsHttpHandler
        {
            ConnectCallback = async (place, cancellation) =>
            {
                var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
                await socket.ConnectAsync(place.DnsEndPoint, cancellation);
                sockets.Add(socket);
                return new NetworkStream(socket, ownsSocket: true);
            },
        };
        using var channel = GrpcChannel.ForAddress(
            $"http://127.0.0.1:{backend.GrpcPort}", new GrpcChannelOptions { HttpHandler = handler, DisposeHttpClient = true });
        // The account is made over a connection of its own, which is not among the collected
        // sockets.
        using var account = new TestClient(backend.GrpcPort);
        var secret = (await account.Auth.CreateAuthSecretAsync(new())).AuthSecret;
        var token = (await account.Auth.CreateAccountAsync(new() { AuthSecret = secret })).AccessToken;
        // Each call on the channel gets the token as a header, as this channel is not a TestClient
        // that could sign in.
        var calls = channel.Intercept(headers =>
        {
            headers.Add("zqv-auth", token);
            return headers;
        });
        var frontend = new FrontendService.FrontendServiceClient(calls);
        var watching = frontend.Watch(new());
        // The first message shows that the watch has really begun on the server before the line is
        // cut.
        await watching.ResponseStream.MoveNext(default);
        var modes = new FriendlyModeService.FriendlyModeServiceClient(calls);
        // Some searches end before anything was asked.
        var begun = Enumerable.Range(0, 60).Select(_ => modes.FindMatch()).ToList();
        var searching = modes.FindMatch();
        await searching.RequestStream.WriteAsync(new() { DeckId = "deck-0", Season = 1 });
        // The reads are started but not awaited: they are to be pending when the connection goes.
        // Awaiting them could wait for messages that never come.
        _ = frontend.WatchCardInventory(new()).ResponseStream.MoveNext(default);
        _ = searching.ResponseStream.MoveNext(default);
        // The calls must not be collected as garbage before this point, since that could end them
        // early.
        GC.KeepAlive(begun);
        foreach (var socket in sockets)
        {
            // Lingering for zero seconds makes Close send a reset instead of the usual farewell.
            if (how == "reset")
                socket.LingerState = new(true, 0);
            // For "closed" the loop does nothing: the channel is disposed when the method returns,
            // and that ends its calls and connections.
            if (how != "closed")
                socket.Close();
        }
    }
}

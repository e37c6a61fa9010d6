/*
 * Runs a gRPC match server inside the test process, on a free loopback port. A test sets `Joins`,
 * `OnAction` and `OnEcho` to decide how calls are answered, and gives the client the address from
 * `Found`. A join runs one script with a `Stream`, through which it sends numbered state changes,
 * keeps the call open or refuses it. What the client sends as actions, and its leaving, ends up in
 * `Received` for the test to check.
 */
using System.Collections.Concurrent;
using System.Net;
using Games.Corvane.Stonegate.V2;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;

namespace Fieldmark.Game.Tests.Match;

/// <summary>A match server that does what a test tells it, also what no good server would do.</summary>
sealed class ScriptedMatchServer : Stonegate.StonegateBase, IDisposable
{
    /// <summary>The least that a client takes for a running match.</summary>
    public const string Document = """{"setupFinished": true, "teams": [], "turnNumber": 1}""";

    readonly WebApplication _host;
    /// <summary>
    /// Counted with `Interlocked`, because joins arrive on the server's threads and may overlap.
    /// </summary>
    int _joins;

    public ScriptedMatchServer()
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        // Port 0 lets the system pick a free one, so servers can run side by side. Only HTTP/2 is
        // offered, since gRPC needs it and a connection without TLS can't negotiate the protocol.
        builder.WebHost.UseKestrelCore()
            .ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, 0, listener => listener.Protocols = HttpProtocols.Http2));
        builder.Services.AddRoutingCore();
        builder.Services.AddGrpc();
        // Makes gRPC use this very object for its calls; otherwise it would create others, without
        // the test's scripts and queue.
        builder.Services.AddSingleton(this);
        _host = builder.Build();
        _host.UseRouting();
        _host.MapGrpcService<ScriptedMatchServer>();
        // Started on the thread pool, so that blocking here can't deadlock with a synchronization
        // context of the test.
        Task.Run(() => _host.StartAsync()).Wait();
        // The real port is known only after the start.
        Port = new Uri(_host.Urls.Single()).Port;
    }

    public int Port { get; }

    /// <summary>What happens when the client joins, for each time in turn; the last one is repeated.</summary>
    public Func<Stream, Task>[] Joins { get; set; } = [stream => stream.Open(Document)];

    public Func<Task> OnAction { get; set; } = () => Task.CompletedTask;

    public Func<Task> OnEcho { get; set; } = () => Task.CompletedTask;

    public int JoinCount => _joins;

    /// <summary>The payloads of all actions, and "left" for a player who has left.</summary>
    public ConcurrentQueue<string> Received { get; } = new();

    /// <summary>
    /// The token is also part of the match id: "key" gives "id key".
    /// </summary>
    public FindMatchResponse.Types.MatchFound Found(string address = "127.0.0.1", int? port = null, string token = "key") => new()
    {
        Server = new() { Address = address, GrpcPort = port ?? Port, GrpcInsecure = true },
        Match = new() { Id = "id " + token, Version = "2", JoinToken = token, PlayerIndex = 0 },
    };

    /// <summary>
    /// With two scripts, the first join runs index 0, and the second, third and later ones index 1.
    /// `Joins` must not be empty.
    /// </summary>
    public override Task Join(JoinRequest request, IServerStreamWriter<JoinResponse> responses, ServerCallContext call) =>
        Joins[Math.Min(Interlocked.Increment(ref _joins), Joins.Length) - 1](new Stream(responses, call));

    /// <summary>
    /// The action is recorded only after `OnAction` has ended, so one that throws or hangs there
    /// never shows in `Received`.
    /// </summary>
    public override async Task<Empty> Action(ActionRequest request, ServerCallContext call)
    {
        await OnAction();
        Received.Enqueue(JsonFormatter.Default.Format(request.Payload));
        return new();
    }

    public override async Task<EchoMessage> Echo(EchoMessage request, ServerCallContext call)
    {
        await OnEcho();
        return request;
    }

    public override Task<Empty> DestroyToken(DestroyTokenRequest request, ServerCallContext call)
    {
        Received.Enqueue("left");
        return Task.FromResult(new Empty());
    }

    public void Dispose() => Task.Run(async () =>
    {
        // The token is cancelled from the start, so stopping doesn't wait for streams that are
        // still open.
        using var now = new CancellationTokenSource(0);
        await _host.StopAsync(now.Token);
        await _host.DisposeAsync();
    }).Wait();

    /// <summary>The stream of one client.</summary>
    public sealed class Stream(IServerStreamWriter<JoinResponse> responses, ServerCallContext call)
    {
        /// <summary>
        /// The number of the next batch; zero also tells `Send` that the headers are still to be
        /// written.
        /// </summary>
        int _version;

        public Task Accept() => call.WriteResponseHeadersAsync([]);

        /// <summary>Sends batches, each given as the value of a new document or as a delta, and leaves the stream open.</summary>
        public async Task Open(params string[] batches)
        {
            await Send(batches);
            await Wait();
        }

        public async Task Send(params string[] batches)
        {
            if (_version == 0)
                await Accept();
            foreach (var batch in batches)
            {
                // A batch must begin with exactly {"path" to count as a delta; anything else, such
                // as `Document`, is wrapped as the value of a replacement.
                var delta = batch.StartsWith("""{"path""", StringComparison.Ordinal) ? batch : $$"""{"replace": {{batch}}}""";
                await responses.WriteAsync(
                    new() { StateChanged = new() { Version = _version++, Deltas = { JsonParser.Default.Parse<Delta>(delta) } } });
            }
        }

        /// <summary>
        /// Ends quietly when the call is cancelled, as the continuation swallows the cancellation.
        /// </summary>
        public Task Wait() => Task.Delay(Timeout.Infinite, call.CancellationToken).ContinueWith(_ => { }, TaskScheduler.Default);

        /// <summary>
        /// Only builds the exception; the script has to throw it or return it in a failed task.
        /// </summary>
        public static Exception Refuse(StatusCode status, string code) =>
            new RpcException(new Status(status, code), new Metadata { { "zqv-error-code", code }, { "zqv-error-instance", "instance" } });
    }
}

/*
 * Relays gRPC calls over plain HTTP/2 from a loopback port to a backend on this machine, and
 * answers them itself when a test wants trouble. Answer takes a call and lets Forward pass it on,
 * unless _trouble names an error for it. Fail sets _trouble and then cancels the token that the
 * open calls share, so that they end with an error. Dispose stops the host before it lets go of
 * the handler that the calls are sent through.
 */
using System.Collections.Concurrent;
using System.Net;
using Grpc.Core;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Fieldmark.Game.Tests.Network;

/// <summary>
/// Stands before the real backend, for the player's calls and his matches alike, and answers in its place while it has trouble.
/// </summary>
sealed class Gate : IDisposable
{
    /// <summary>Those of a call and of a match.</summary>
    static readonly string[] CodeHeaders = ["error_code", "zqv-error-code"];

    /// <summary>
    /// The invoker returns once the headers are in, where HttpClient would by default wait for the
    /// whole body and so hold up a stream.
    /// </summary>
    readonly HttpMessageInvoker _backend =
        new(new SocketsHttpHandler { UseProxy = false, EnableMultipleHttp2Connections = true });
    readonly WebApplication _host;
    readonly int _target;
    readonly ConcurrentQueue<string> _brokenOff = [];
    readonly ConcurrentDictionary<HttpContext, bool> _calls = [];
    CancellationTokenSource _open = new();
    Func<HttpRequest, (StatusCode Status, string Code)?> _trouble = _ => null;

    public Gate(int target)
    {
        _target = target;
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore()
            .ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, 0, listener => listener.Protocols = HttpProtocols.Http2));
        _host = builder.Build();
        _host.Run(Answer);
        Task.Run(() => _host.StartAsync()).Wait();
        // Port 0 lets the system choose, so the real port is known only after the start.
        Port = new Uri(_host.Urls.Single()).Port;
    }

    public int Port { get; }

    /// <summary>The calls that the client has broken off instead of leading them to their end.</summary>
    public IReadOnlyCollection<string> BrokenOff => _brokenOff;

    /// <summary>How many calls are open.</summary>
    public int CountOpen(string name) => _calls.Keys.Count(call => call.Request.Path.Value!.EndsWith(name));

    /// <summary>Fails calls from now on, and breaks off those that are open.</summary>
    /// <param name="trouble">What a call meets, if anything.</param>
    public void Fail(Func<HttpRequest, (StatusCode Status, string Code)?> trouble)
    {
        _trouble = trouble;
        // The trouble is set before the old token is cancelled, so a call broken off here finds
        // its error. Later calls get a new token.
        Interlocked.Exchange(ref _open, new()).Cancel();
    }

    public void Recover() => _trouble = _ => null;

    public void Dispose()
    {
        _open.Cancel();
        Task.Run(async () =>
        {
            // Already cancelled, so that stopping doesn't wait for calls to finish.
            using var now = new CancellationTokenSource(0);
            await _host.StopAsync(now.Token);
            await _host.DisposeAsync();
        }).Wait();
        _backend.Dispose();
    }

    async Task Answer(HttpContext call)
    {
        // Taken before the trouble is asked for: a Fail that comes later cancels this token, and
        // one that is over has already set _trouble.
        var open = _open.Token;
        using var ended = CancellationTokenSource.CreateLinkedTokenSource(open, call.RequestAborted);
        call.Response.ContentType = "application/grpc";
        _calls[call] = true;
        try
        {
            if (TroubleOf(call) == null)
                await Forward(call, ended.Token);
        }
        catch (Exception) when (ended.IsCancellationRequested)
        {
            // The client has left, or hears below why.
        }
        finally
        {
            if (call.RequestAborted.IsCancellationRequested)
                _brokenOff.Enqueue(call.Request.Path.Value!);
            _calls.Remove(call, out _);
        }
        // Nothing is added when the client has left, or when the call was neither broken off nor
        // has trouble now.
        if (call.RequestAborted.IsCancellationRequested || TroubleOf(call) == null && !open.IsCancellationRequested)
            return;
        // A call broken off without trouble of its own gets grpc-status 14, Unavailable, and an
        // empty code. Once the response has started, only trailers can still carry this.
        var (status, code) = TroubleOf(call) ?? (StatusCode.Unavailable, "");
        foreach (var (name, value) in CodeHeaders.Select(name => (name, code)).Append(("grpc-status", $"{(int)status}")))
            if (call.Response.HasStarted)
                call.Response.AppendTrailer(name, value);
            else
                call.Response.Headers[name] = value;
    }

    (StatusCode Status, string Code)? TroubleOf(HttpContext call) => _trouble(call.Request);

    async Task Forward(HttpContext call, CancellationToken ended)
    {
        // Without TLS no version is negotiated, so HTTP/2 has to be demanded.
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://127.0.0.1:{_target}{call.Request.Path}")
        {
            Version = HttpVersion.Version20, VersionPolicy = HttpVersionPolicy.RequestVersionExact,
            Content = new Body(call.Request.Body, ended),
        };
        foreach (var (name, values) in call.Request.Headers.Where(header => !header.Key.StartsWith(':')))
            if (!request.Headers.TryAddWithoutValidation(name, values.AsEnumerable()))
                request.Content.Headers.TryAddWithoutValidation(name, values.AsEnumerable());
        using var answer = await _backend.SendAsync(request, ended);
        foreach (var (name, values) in answer.Headers.NonValidated)
            call.Response.Headers[name] = values.ToArray();
        // A status among the headers means that the call is over, with no body or trailers to
        // pass.
        if (answer.Headers.NonValidated.Contains("grpc-status"))
            return;
        await call.Response.StartAsync(ended);
        await call.Response.Body.FlushAsync(ended);
        await Pass(await answer.Content.ReadAsStreamAsync(ended), call.Response.Body, ended);
        // The trailers are complete only when the body has been read to its end.
        foreach (var (name, values) in answer.TrailingHeaders.NonValidated)
            call.Response.AppendTrailer(name, values.ToArray());
    }

    static async Task Pass(Stream from, Stream to, CancellationToken ended)
    {
        var buffer = new byte[16 * 1024];
        // Flushes after each piece, or a short message could wait in a buffer while the stream
        // stays open.
        for (int size; (size = await from.ReadAsync(buffer, ended)) > 0; await to.FlushAsync(ended))
            await to.WriteAsync(buffer.AsMemory(0, size), ended);
    }

    /// <summary>What the client says, for as long as it speaks.</summary>
    sealed class Body(Stream said, CancellationToken ended) : HttpContent
    {
        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            // Sends the request headers on even if the client has yet to say anything.
            await stream.FlushAsync(ended);
            await Pass(said, stream, ended);
        }

        protected override bool TryComputeLength(out long length)
        {
            length = 0;
            return false;
        }
    }
}

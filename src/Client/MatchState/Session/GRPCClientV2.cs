using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Games.Corvane.Stonegate.V2;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Grpc.Net.Client;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>One connection to a match server. The join token is all that the server knows the player by.</summary>
public sealed class GRPCClientV2 : IDisposable
{
    static readonly TimeSpan ActionLimit = TimeSpan.FromSeconds(40);

    readonly GrpcChannel _channel;
    readonly Stonegate.StonegateClient _client;
    readonly string _joinToken;
    AsyncServerStreamingCall<JoinResponse>? _currentBattleStream;

    /// <param name="cluster">The backend that found the match. Clear text that is allowed to its machine is allowed to a match
    /// there.</param>
    public GRPCClientV2(FindMatchResponse.Types.MatchFound match, Cluster cluster, IGameLogger logger)
    {
        var server = match.Server;
        // The token travels with every call, so the same holds as for the backend.
        var isAllowed = cluster.AllowPlaintext && server.Address.Equals(cluster.Host, StringComparison.OrdinalIgnoreCase);
        if (!new Cluster { Host = server.Address, Secure = !server.GrpcInsecure, AllowPlaintext = isAllowed }.MayCarryTokens)
            throw new ClientException(
                ErrorCodes.InsecureCluster, $"The match server at {server.Address} would be sent the join token unencrypted.");
        _joinToken = match.Match.JoinToken;
        var address = new UriBuilder(server.GrpcInsecure ? "http" : "https", server.Address, server.GrpcPort).Uri;
        _channel = GrpcChannel.ForAddress(address, new GrpcChannelOptions
        {
            HttpHandler = new SocketsHttpHandler { UseProxy = !server.GrpcInsecure },
            DisposeHttpClient = true,
            ThrowOperationCanceledOnCancellation = true,
            LoggerFactory = new GRPCLogger(logger),
            InitialReconnectBackoff = TimeSpan.FromMilliseconds(100),
            MaxReconnectBackoff = TimeSpan.FromSeconds(1),
        });
        _client = new Stonegate.StonegateClient(_channel);
    }

    /// <summary>Ends once the server is reached; until then it is tried again and again.</summary>
    public Task Connect(CancellationToken cancellation) => _channel.ConnectAsync(cancellation);

    /// <summary>Opens the stream of states. Ends when the server answers; a refusal may only come with the first read.</summary>
    public async Task JoinMatch()
    {
        if (_currentBattleStream != null)
            throw new InvalidOperationException("tried to join twice");
        _currentBattleStream = _client.Join(new JoinRequest { JoinToken = _joinToken });
        try
        {
            await _currentBattleStream.ResponseHeadersAsync.ConfigureAwait(false);
        }
        catch (RpcException e)
        {
            throw Translate(e);
        }
    }

    /// <summary>The next batch; null when the server has ended the match.</summary>
    public async Task<StateChanged?> Receive(CancellationToken cancellation)
    {
        try
        {
            var states = _currentBattleStream!.ResponseStream;
            return await states.MoveNext(cancellation).ConfigureAwait(false) ? states.Current.StateChanged : null;
        }
        catch (RpcException e)
        {
            throw Translate(e);
        }
    }

    public async Task PerformAction(Struct payload)
    {
        try
        {
            await _client.ActionAsync(
                new ActionRequest { JoinToken = _joinToken, Payload = new Value { StructValue = payload } },
                deadline: DateTime.UtcNow + ActionLimit);
        }
        catch (RpcException e)
        {
            throw Translate(e);
        }
    }

    public async Task Ping() => await _client.EchoAsync(new EchoMessage { Payload = "Hello, world!" }).ConfigureAwait(false);

    /// <summary>Tells the server that the player has left the finished match.</summary>
    public async Task MatchEndAck() =>
        await _client.DestroyTokenAsync(new DestroyTokenRequest { JoinToken = _joinToken }).ConfigureAwait(false);

    public void Dispose()
    {
        _currentBattleStream?.Dispose();
        _channel.Dispose();
    }

    /// <summary>A server that answers gives a reason; whatever comes without one has failed on the way.</summary>
    static RequestException Translate(RpcException failure) => new(failure.Message, failure)
    {
        ResponseStatus = failure.StatusCode,
        ErrorCode = failure.Trailers.GetValue("zqv-error-code") ?? ErrorCodes.NetworkError,
        ErrorInstance = failure.Trailers.GetValue("zqv-error-instance"),
    };
}

using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Net.Client;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>Opens the way to a match server.</summary>
public static class MatchChannel
{
    /// <param name="server">Where the match is played.</param>
    /// <param name="cluster">The backend that found the match. Clear text that is allowed to its machine is allowed to a match
    /// there.</param>
    /// <param name="logger">Hears what the library does.</param>
    public static GrpcChannel Open(MatchServer server, Cluster cluster, IGameLogger logger)
    {
        // The token travels with every call, so the same holds as for the backend.
        var isAllowed = cluster.AllowPlaintext && server.Address.Equals(cluster.Host, StringComparison.OrdinalIgnoreCase);
        if (!new Cluster { Host = server.Address, Secure = !server.GrpcInsecure, AllowPlaintext = isAllowed }.MayCarryTokens)
            throw new ClientException(
                ErrorCodes.InsecureCluster, $"The match server at {server.Address} would be sent the join token unencrypted.");
        var address = new UriBuilder(server.GrpcInsecure ? "http" : "https", server.Address, server.GrpcPort).Uri;
        return GrpcChannel.ForAddress(address, new GrpcChannelOptions
        {
            HttpHandler = new SocketsHttpHandler { UseProxy = !server.GrpcInsecure },
            DisposeHttpClient = true,
            ThrowOperationCanceledOnCancellation = true,
            LoggerFactory = new GRPCLogger(logger),
            InitialReconnectBackoff = TimeSpan.FromMilliseconds(100),
            MaxReconnectBackoff = TimeSpan.FromSeconds(1),
        });
    }
}

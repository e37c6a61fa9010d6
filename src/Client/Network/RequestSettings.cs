using System.Collections.Concurrent;
using System.Net;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Grpc.Net.Client;

namespace Fieldmark.Client.Network;

/// <summary>Opens the channel to the backend that the player is on.</summary>
public sealed class RequestSettings : IRequestSettings, IDisposable
{
    readonly BehaviorSubject<ApiSettings?> _apiSettings = new(null);
    readonly CompositeDisposable _disposables = [];
    readonly ConcurrentQueue<WeakReference<Stream>> _connections = [];
    IGameLogger _logger = null!;
    IErrorService _errorService = null!;
    Func<Task>? _checkBackend;
    Cluster? _chosen;

    public IObservable<ApiSettings> ApiSettings => _apiSettings.Where(settings => settings != null)!;

    void Initialise(
        IClusterProvider clusterProvider, IConfigService configService, IErrorService errorService, IGameLogger logger, GameOptions options)
    {
        (_logger, _errorService, _checkBackend) = (logger, errorService, options.CheckBackend);
        _disposables.Add(clusterProvider.GetCluster().CombineLatest(ClustersConfiguration.FromConfigService(configService))
            .Subscribe(latest => Select(latest.First, latest.Second, clusterProvider)));
    }

    public void Reconnect()
    {
        while (_connections.TryDequeue(out var connection))
            if (connection.TryGetTarget(out var stream))
                stream.Dispose();
    }

    public void Dispose() => _disposables.Dispose();

    void Select(string? name, ClustersConfiguration config, IClusterProvider clusterProvider)
    {
        // The configuration is empty until all its layers are there.
        if (config.Clusters.Count == 0)
            _logger.Error("RequestSettings: No clusters found! There should be some clusters defined in the game config.");
        else if (!string.IsNullOrEmpty(name) && config.Clusters.TryGetValue(name, out var cluster))
            Open(name, cluster);
        else if (config.Default == null || !config.Clusters.ContainsKey(config.Default))
            _logger.Error("RequestSettings: Default cluster could not be found! Check the game config.");
        else
        {
            if (string.IsNullOrEmpty(name))
                _logger.Info($"RequestSettings: Saved cluster not found. Setting default: '{config.Default}'");
            else
                _logger.Warning($"RequestSettings: Cluster not found. Setting default: '{config.Default}'");
            clusterProvider.SetCluster(config.Default);
        }
    }

    void Open(string name, Cluster cluster)
    {
        // Most changes of the configuration leave the way to the backend alone, and open streams with it.
        var isKnown = cluster == _chosen;
        _chosen = cluster;
        if (isKnown || cluster == _apiSettings.Value?.Cluster)
            return;
        if (!cluster.MayCarryTokens)
        {
            _errorService.ReportException(
                new ClientException(ErrorCodes.InsecureCluster, $"Cluster '{name}' would send tokens unencrypted beyond this machine."));
            return;
        }
        _logger.Info($"RequestSettings: Cluster found: '{name}'");
        var address = new UriBuilder(cluster.Secure ? "https" : "http", cluster.Host, cluster.Port).Uri;
        var client = CreateClient(cluster);
        // Given only a handler, the channel would make the connections itself, through a load balancer that stays "connecting" for
        // ever once a connection has ended at the wrong moment. A client connects anew whenever a call finds no connection.
        var channel = GrpcChannel.ForAddress(address, new GrpcChannelOptions { HttpClient = client, DisposeHttpClient = true });
        // An earlier channel stays open: calls that began on it also end on it.
        _disposables.Add(channel);
        Task.Run(() => ConnectAhead(client, address)).RunOn();
        _logger.Info("RequestSettings: Applying api settings...");
        _apiSettings.OnNext(new ApiSettings(channel, cluster));
        _logger.Info("RequestSettings: Api settings applied.");
    }

    HttpClient CreateClient(Cluster cluster) => new(new SocketsHttpHandler
    {
        UseProxy = cluster.Secure,
        ConnectTimeout = TimeSpan.FromSeconds(10),
        EnableMultipleHttp2Connections = true,
        PooledConnectionIdleTimeout = Timeout.InfiniteTimeSpan,
        // Finds out about lines that died without a word, also while no call is open.
        KeepAlivePingPolicy = HttpKeepAlivePingPolicy.Always,
        KeepAlivePingDelay = TimeSpan.FromSeconds(30),
        KeepAlivePingTimeout = TimeSpan.FromSeconds(10),
        PlaintextStreamFilter = async (context, cancellation) =>
        {
            if (_checkBackend != null)
                await _checkBackend().WaitAsync(cancellation);
            _connections.Enqueue(new(context.PlaintextStream));
            return context.PlaintextStream;
        },
    })
    {
        // Calls have limits of their own, and streams have none.
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// <summary>Asks for nothing, so that the first call finds the handshakes done.</summary>
    static async Task ConnectAhead(HttpClient client, Uri address)
    {
        using var request = new HttpRequestMessage(HttpMethod.Head, address)
        {
            Version = HttpVersion.Version20, VersionPolicy = HttpVersionPolicy.RequestVersionExact,
        };
        try
        {
            (await client.SendAsync(request)).Dispose();
        }
        catch (Exception)
        {
            // Whatever is wrong with the line, the first call finds it too, and tells the player.
        }
    }
}

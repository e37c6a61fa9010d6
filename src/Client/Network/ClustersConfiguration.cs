using System.Net;
using Fieldmark.Client.Core.Configuration;
using Newtonsoft.Json;

namespace Fieldmark.Client.Network;

/// <summary>The backends that the configuration names, at its root.</summary>
public sealed record ClustersConfiguration
{
    [JsonProperty("clusters")]
    public Dictionary<string, Cluster> Clusters { get; init; } = [];

    /// <summary>The one for players who have chosen none.</summary>
    [JsonProperty("default")]
    public string? Default { get; init; }

    public static IObservable<ClustersConfiguration> FromConfigService(IConfigService configService) =>
        configService.GetConfig<ClustersConfiguration>("/");
}

/// <summary>Where a backend is reached.</summary>
public readonly record struct Cluster
{
    [JsonProperty("host")]
    public string Host { get; init; }

    [JsonProperty("port")]
    public int Port { get; init; }

    [JsonProperty("secure")]
    public bool Secure { get; init; }

    /// <summary>Where live files are downloaded from.</summary>
    [JsonProperty("updatesUrl")]
    public string? UpdatesUrl { get; init; }

    /// <summary>Lets tokens travel unencrypted beyond this machine. Only for a test backend in one's own network.</summary>
    [JsonProperty("allowPlaintext")]
    public bool AllowPlaintext { get; init; }

    /// <summary>Who knows the backend's time, as "host" or "host:port"; none when the backend runs by this machine's clock.</summary>
    [JsonProperty("timeServer")]
    public string? TimeServer { get; init; }

    /// <summary>"HOST:PORT:PORT" of a backend that somebody runs for his friends, as it prints it; null for all others.</summary>
    [JsonIgnore]
    public string? FriendsAddress => AllowPlaintext && TimeServer?.Split(':') is [_, var files] ? $"{Host}:{Port}:{files}" : null;

    /// <summary>Whether nobody on the way can read along, or the configuration accepts that somebody might.</summary>
    [JsonIgnore]
    public bool MayCarryTokens =>
        Secure || AllowPlaintext || Host == "localhost" || (IPAddress.TryParse(Host, out var address) && IPAddress.IsLoopback(address));
}

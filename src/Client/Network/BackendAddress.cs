using Newtonsoft.Json;

namespace Fieldmark.Client.Network;

/// <summary>Where a backend listens.</summary>
public sealed record BackendAddress(string Host, int GrpcPort, int FilePort)
{
    public static BackendAddress OnThisMachine(int grpcPort, int filePort) => new("127.0.0.1", grpcPort, filePort);

    /// <summary>It may run by another clock than this machine, and tells the time on the number of its port for files.</summary>
    public bool IsElsewhere { get; init; }

    /// <summary>Reads "HOST:PORT:PORT", as a backend that runs alone prints it.</summary>
    public static BackendAddress? Parse(string text) =>
        text.Split(':') is [var host, var calls, var files] && Uri.CheckHostName(host) is UriHostNameType.Dns or UriHostNameType.IPv4
        && ushort.TryParse(calls, out var grpcPort) && ushort.TryParse(files, out var filePort)
            ? new(host, grpcPort, filePort) { IsElsewhere = true }
            : null;

    /// <summary>The part of the configuration that leads there. Our backend speaks clear text only, also to another machine.</summary>
    public string Configuration
    {
        get
        {
            var files = $"http://{Host}:{FilePort}/";
            var local = new
            {
                host = Host, port = GrpcPort, allowPlaintext = true, updatesUrl = files,
                timeServer = IsElsewhere ? $"{Host}:{FilePort}" : null,
            };
            return JsonConvert.SerializeObject(new { clusters = new { local }, checkout = new { sandbox = files } });
        }
    }
}

using System.Net;
using System.Net.Sockets;
using System.Text.Json;

namespace Fieldmark.Backend;

/// <summary>The two ports of a backend. A restarted backend takes them again, so that its clients find it.</summary>
internal sealed record Ports(int Grpc, int Files)
{
    private const string FileName = "ports.json";

    public static Ports Take(string folder, IPAddress address)
    {
        var path = Path.Combine(folder, FileName);
        if (Read(folder) is { } known && IsFree(address, known.Grpc) && IsFree(address, known.Files))
            return known;
        // Both are held until both are known, so that they differ.
        using var grpc = new TcpListener(address, 0);
        using var files = new TcpListener(address, 0);
        grpc.Start();
        files.Start();
        var ports = new Ports(((IPEndPoint)grpc.LocalEndpoint).Port, ((IPEndPoint)files.LocalEndpoint).Port);
        File.WriteAllText(path, JsonSerializer.Serialize(new Dictionary<string, int> { [nameof(Grpc)] = ports.Grpc, [nameof(Files)] = ports.Files }));
        return ports;
    }

    /// <summary>The ports that the backend of a folder had last, if the file can be read.</summary>
    public static Ports? Read(string folder)
    {
        try
        {
            var ports = JsonSerializer.Deserialize<Dictionary<string, int>>(File.ReadAllText(Path.Combine(folder, FileName)))!;
            return new(ports[nameof(Grpc)], ports[nameof(Files)]);
        }
        catch (Exception failure) when (failure is IOException or JsonException or KeyNotFoundException or NullReferenceException)
        {
            return null;
        }
    }

    private static bool IsFree(IPAddress address, int port)
    {
        try
        {
            using var listener = new TcpListener(address, port);
            listener.Start();
            return true;
        }
        catch (Exception failure) when (failure is SocketException or ArgumentOutOfRangeException)
        {
            return false;
        }
    }
}

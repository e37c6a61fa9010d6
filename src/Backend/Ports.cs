using System.Net;
using System.Net.Sockets;
using System.Text.Json;

namespace Fieldmark.Backend;

/// <summary>The two ports of a backend. A restarted backend takes them again, so that its clients find it.</summary>
internal sealed record Ports(int Grpc, int Files)
{
    private const string FileName = "ports.json";

    // Systems hand out higher ports to outgoing connections. One of those could take the backend's place while it is down,
    // even the very connection that a client tries to reach it with.
    private const int Lowest = 20_000, Highest = 32_000;

    public static Ports Take(string folder, IPAddress address)
    {
        var path = Path.Combine(folder, FileName);
        if (Read(folder) is { } known && IsFree(address, known.Grpc) && IsFree(address, known.Files))
            return known;
        var grpc = FindFree(address);
        int files;
        do
            files = FindFree(address);
        while (files == grpc);
        var ports = new Ports(grpc, files);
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

    private static int FindFree(IPAddress address)
    {
        var port = Random.Shared.Next(Lowest, Highest);
        // When none is free, something else is wrong, and listening will tell what.
        for (var tries = 0; tries < 100 && !IsFree(address, port); tries++)
            port = Random.Shared.Next(Lowest, Highest);
        return port;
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

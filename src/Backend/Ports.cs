using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Fieldmark.Backend.Storage;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Fieldmark.Backend;

/// <summary>Where a backend listens. A restarted one takes the same ports again, so that its clients find it.</summary>
sealed record Ports(int Grpc, int Files, IPAddress Address)
{
    const string FileName = "ports.json";

    // Systems hand out higher ports to outgoing connections. One of those could take the backend's place while it is down,
    // even the very connection that a client tries to reach it with.
    const int Lowest = 20_000, Highest = 32_000;

    /// <summary>The address by which programs on this machine get there: one for all its networks is no place to call.</summary>
    public string Host => (Address.Equals(IPAddress.Any) ? IPAddress.Loopback : Address).ToString();

    /// <summary>Begins anywhere, and goes on to the next: another backend of this process may be down and come back to its ports.</summary>
    static int _last = Random.Shared.Next(Highest - Lowest);

    /// <summary>Listens on both ports, so that nobody can take them before the backend is ready.</summary>
    public static (Socket Grpc, Socket Files) Listen(string folder, IPAddress address)
    {
        var known = Read(folder);
        var (grpc, files) = (Listen(address, known?.Grpc), Listen(address, known?.Files));
        try
        {
            var ports = Of(grpc, files);
            if (ports != known)
                ports.Write(folder);
            return (grpc, files);
        }
        catch
        {
            grpc.Dispose();
            files.Dispose();
            throw;
        }
    }

    /// <summary>Where the backend of a folder was last, if the file can be read.</summary>
    public static Ports? Read(string folder)
    {
        try
        {
            using var ports = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, FileName)));
            return new(
                ports.RootElement.GetProperty(nameof(Grpc)).GetInt32(), ports.RootElement.GetProperty(nameof(Files)).GetInt32(),
                ports.RootElement.TryGetProperty(nameof(Address), out var address)
                    ? IPAddress.Parse(address.GetString()!)
                    : IPAddress.Loopback);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException or KeyNotFoundException
            or InvalidOperationException or FormatException or ArgumentNullException)
        {
            return null;
        }
    }

    void Write(string folder)
    {
        var file = Path.Combine(folder, FileName);
        // The old one may be there and belong to somebody else.
        File.Delete(file);
        using var stream = OwnerOnly.Open(file, FileShare.None);
        var places = new Dictionary<string, object> { [nameof(Grpc)] = Grpc, [nameof(Files)] = Files };
        // Every earlier version reads the file of a backend that only this machine can reach.
        if (!Address.Equals(IPAddress.Loopback))
            places[nameof(Address)] = Address.ToString();
        JsonSerializer.Serialize(stream, places);
        // Players elsewhere go by the old ports, also after a power cut.
        stream.Flush(flushToDisk: true);
    }

    public static Ports Of(Socket grpc, Socket files) =>
        new(((IPEndPoint)grpc.LocalEndPoint!).Port, ((IPEndPoint)files.LocalEndPoint!).Port, ((IPEndPoint)grpc.LocalEndPoint!).Address);

    static int Next() => Lowest + (int)((uint)Interlocked.Increment(ref _last) % (Highest - Lowest));

    /// <summary>Listens on the known port, or on another one when that is taken.</summary>
    static Socket Listen(IPAddress address, int? known)
    {
        for (var tries = 0; ; tries++)
        {
            Socket? socket = null;
            try
            {
                socket = SocketTransportOptions.CreateDefaultBoundListenSocket(
                    new IPEndPoint(address, tries == 0 && known is { } port ? port : Next()));
                // Until somebody listens on it, others may bind the same port.
                socket.Listen();
                return socket;
            }
            // When a hundred ports are taken, something else is wrong; and another machine's address has none to offer.
            catch (Exception failure) when (tries < 100
                && failure is SocketException { SocketErrorCode: not SocketError.AddressNotAvailable } or ArgumentOutOfRangeException)
            {
                socket?.Dispose();
            }
        }
    }
}

using System.Buffers.Binary;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Fieldmark.Client.Network;

/// <summary>Asks a time server how far this machine's clock is off.</summary>
static class NtpClient
{
    const int Size = 48, ReferencesOrigin = 24, Received = 32, Sent = 40;

    static readonly TimeSpan Limit = TimeSpan.FromSeconds(1);

    /// <summary>Years are counted from 1900 up to here, and from 2036 after that.</summary>
    static readonly DateTime FirstEra = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc),
        SecondEra = new(2036, 2, 7, 6, 28, 16, DateTimeKind.Utc);

    /// <param name="server">A host name, with a port if it isn't the usual one.</param>
    /// <returns>What has to be added to this machine's time.</returns>
    public static async Task<TimeSpan> GetOffset(string server, TimeProvider time)
    {
        var address = new Uri($"ntp://{server}");
        using var limit = new CancellationTokenSource(Limit, time);
        using var socket = new UdpClient();
        socket.Connect(address.Host, address.Port < 0 ? 123 : address.Port);

        var request = new byte[Size];
        request[0] = 4 << 3 | 3; // Version 4, from a client.
        // Any text would do: it comes back with the answer. This one can't be guessed by whoever would like to answer first.
        RandomNumberGenerator.Fill(request.AsSpan(Sent));
        var began = time.GetTimestamp();
        var sentAt = time.GetUtcNow().UtcDateTime;
        await socket.SendAsync(request, limit.Token);
        while (true)
        {
            var answer = (await socket.ReceiveAsync(limit.Token)).Buffer;
            // Measured, so that a clock which is set right now does no harm.
            var answeredAt = sentAt + time.GetElapsedTime(began);
            if (answer.Length < Size || !answer.AsSpan(ReferencesOrigin, 8).SequenceEqual(request.AsSpan(Sent, 8)))
                continue;
            if ((answer[0] & 7) != 4 || answer[1] is 0 or > 15)
                throw new InvalidDataException("The time server doesn't know the time.");
            return (Read(answer.AsSpan(Received)) - sentAt + (Read(answer.AsSpan(Sent)) - answeredAt)) / 2;
        }
    }

    static DateTime Read(ReadOnlySpan<byte> bytes)
    {
        var seconds = BinaryPrimitives.ReadUInt32BigEndian(bytes);
        var fraction = BinaryPrimitives.ReadUInt32BigEndian(bytes[4..]) / (double)(1L << 32);
        return (seconds < 1u << 31 ? SecondEra : FirstEra).AddSeconds(seconds + fraction);
    }
}

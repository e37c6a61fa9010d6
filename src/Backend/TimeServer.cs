using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend;

/// <summary>
/// Tells clients on other machines what time it is here, in the way of all time servers. It answers on the number of the port for files.
/// </summary>
sealed class TimeServer : IDisposable
{
    const int Size = 48, Question = 3, Answered = 4, Stratum = 10, ReferencesOrigin = 24, Received = 32, Sent = 40;

    static readonly DateTime Era = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly UdpClient _socket;
    readonly TimeProvider _time;

    TimeServer(UdpClient socket, TimeProvider time)
    {
        (_socket, _time) = (socket, time);
        _ = Task.Run(Answer);
    }

    /// <summary>None when somebody else has the port. Clients then go by their own clocks.</summary>
    public static TimeServer? Start(IPEndPoint place, TimeProvider time, ILogger log)
    {
        try
        {
            return new(new UdpClient(place), time);
        }
        catch (SocketException failure)
        {
            log.LogError("Nobody can be told the time at {Place}: {Reason}", place, failure.Message);
            return null;
        }
    }

    public void Dispose() => _socket.Dispose();

    async Task Answer()
    {
        while (true)
            try
            {
                var question = await _socket.ReceiveAsync();
                // Two servers would answer each other's answers for ever.
                if (question.Buffer.Length < Size || (question.Buffer[0] & 7) != Question)
                    continue;
                var answer = new byte[Size];
                // The version that was asked in, from a server.
                answer[0] = (byte)(question.Buffer[0] & 0x38 | Answered);
                answer[1] = Stratum;
                question.Buffer.AsSpan(Sent, 8).CopyTo(answer.AsSpan(ReferencesOrigin));
                var seconds = (_time.GetUtcNow().UtcDateTime - Era).TotalSeconds;
                // Seconds and their fractions. After 2036 they are counted from nought again, as clients know.
                var now = (ulong)(seconds % (1L << 32) * (1L << 32));
                BinaryPrimitives.WriteUInt64BigEndian(answer.AsSpan(Received), now);
                BinaryPrimitives.WriteUInt64BigEndian(answer.AsSpan(Sent), now);
                await _socket.SendAsync(answer, question.RemoteEndPoint);
            }
            catch (SocketException)
            {
                // Whoever asked is gone. A fault that stays must not keep a core busy.
                await Task.Delay(20);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
    }
}

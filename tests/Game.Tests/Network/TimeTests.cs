/*
 * Checks the client's network time against a clock that can be set apart from the time that
 * passes. WrongClock keeps the two apart: Advance moves both, Set moves only what the clock shows.
 * In the first test a TimeServer answers over UDP from the time passed, so the client must ignore
 * what the clock shows. In the second the backend is on this machine without a time server, and
 * the client must follow the clock.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Fieldmark.Client.Network;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>The backend's time, on machines whose clocks are wrong or are set while the game runs.</summary>
public sealed class TimeTests
{
    static readonly DateTime Real = new(2026, 11, 18, 12, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void The_time_server_counts_whatever_the_clock_of_this_machine_says()
    {
        // The clock shows 13:00 when it is really 12:00, so a client that trusted it would be an
        // hour off.
        var clock = new WrongClock(Real.AddHours(1));
        using var server = new TimeServer(Real, clock);
        using var online = new OnlineGame(clock, timeServer: $"127.0.0.1:{server.Port}");
        var time = online.Get<INetworkTimeService>();
        online.Game.StepUntil(() => time.IsServerTime, "An answer");
        AssertClose(Real + clock.Elapsed, time.Date);

        // Setting the clock changes nothing, not even for a moment.
        clock.Set(Real.AddYears(-3));
        AssertClose(Real + clock.Elapsed, time.Date);
        clock.Advance(TimeSpan.FromSeconds(10));
        online.Game.Step();
        online.Game.StepUntil(() => time.IsServerTime, "Another answer");
        AssertClose(Real + clock.Elapsed, time.Date);

        // A server that is gone leaves the last time in force, and is asked again.
        server.IsSilent = true;
        clock.Advance(TimeSpan.FromMinutes(5));
        online.Game.Step();
        AssertClose(Real + clock.Elapsed, time.Date);
        // Read after the five minutes and the step, so that only a later question counts.
        var asked = server.Asked;
        online.Game.StepUntil(() =>
        {
            // Time stands still unless it is advanced, so each check adds a second until the
            // client asks again.
            clock.Advance(TimeSpan.FromSeconds(1));
            return server.Asked > asked;
        }, "Another question");
    }

    [Fact]
    public void A_backend_on_this_machine_goes_by_its_clock_also_when_that_is_set()
    {
        var clock = new WrongClock(Real);
        using var online = new OnlineGame(clock);
        var time = online.Get<INetworkTimeService>();
        var changes = 0;
        online.Game.StepUntil(() => time.IsServerTime, "The channel");
        using var changed = time.TimeSynced.Subscribe(_ => changes++);

        clock.Set(Real.AddDays(2));
        clock.Advance(TimeSpan.FromSeconds(10));
        online.Game.StepUntil(() => changes == 2, "The new time");
        // Here the clock itself is the measure: two days set and ten seconds passed make 20
        // November, 12:00:10.
        AssertClose(clock.GetUtcNow().UtcDateTime, time.Date);
    }

    static void AssertClose(DateTime expected, DateTime actual) => Assert.Equal(expected, actual, TimeSpan.FromSeconds(1));

    /// <summary>A clock that is set without time passing.</summary>
    sealed class WrongClock(DateTime start) : Microsoft.Extensions.Time.Testing.FakeTimeProvider(start)
    {
        readonly DateTime _start = start;
        TimeSpan _wrong;

        /// <summary>How much time has really passed.</summary>
        public TimeSpan Elapsed => base.GetUtcNow().UtcDateTime - _start;

        /// <summary>
        /// Keeps the distance from the untouched base clock, so a second Set replaces the first
        /// instead of adding to it.
        /// </summary>
        public void Set(DateTime now) => _wrong = now - base.GetUtcNow().UtcDateTime;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + _wrong;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        /// <summary>
        /// Counts from the time passed, so Set doesn't move it. Ten seconds are 100,000,000 ticks,
        /// which the frequency above turns back into ten seconds.
        /// </summary>
        public override long GetTimestamp() => Elapsed.Ticks;
    }

    /// <summary>Knows the time.</summary>
    sealed class TimeServer : IDisposable
    {
        readonly UdpClient _socket = new(new IPEndPoint(IPAddress.Loopback, 0));
        readonly DateTime _start;
        readonly WrongClock _clock;

        public TimeServer(DateTime start, WrongClock clock)
        {
            (_start, _clock) = (start, clock);
            _ = Task.Run(Answer);
        }

        public int Port => ((IPEndPoint)_socket.Client.LocalEndPoint!).Port;

        public volatile bool IsSilent;

        public volatile int Asked;

        /// <summary>
        /// Closing the socket makes the pending receive throw, which ends the loop in Answer.
        /// </summary>
        public void Dispose() => _socket.Dispose();

        async Task Answer()
        {
            while (true)
            {
                UdpReceiveResult question;
                try { question = await _socket.ReceiveAsync(); }
                catch (Exception) { return; }
                // Counted before the silence is looked at, so a test sees questions that get no
                // answer.
                Asked++;
                if (IsSilent)
                    continue;
                var answer = new byte[48];
                // An NTP header: version 4 in the bits above the lowest three, and mode 4, a
                // server, in those; together 36.
                answer[0] = 4 << 3 | 4;
                answer[1] = 1;
                // Returns the question's own transmit time as the origin, by which a client can
                // match the answer to it.
                question.Buffer.AsSpan(40, 8).CopyTo(answer.AsSpan(24));
                var seconds = (_start + _clock.Elapsed - new DateTime(1900, 1, 1)).TotalSeconds;
                // Writes the same moment as time of receipt and of sending, in seconds since 1900
                // with 32 bits for the fraction: half a second is 2^31.
                foreach (var place in (int[])[32, 40])
                    BinaryPrimitives.WriteUInt64BigEndian(answer.AsSpan(place), (ulong)(seconds * (1L << 32)));
                // A forged answer may come first; it doesn't know the question.
                await _socket.SendAsync(new byte[48], question.RemoteEndPoint);
                await _socket.SendAsync(answer, question.RemoteEndPoint);
            }
        }
    }
}

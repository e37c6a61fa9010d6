using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Fieldmark.Game.Tests.Match;

/// <summary>A line to a server that can be cut, slowed down and struck dumb.</summary>
sealed class BadLine : IDisposable
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentDictionary<TcpClient, bool> _open = new();
    readonly int _target;

    public BadLine(int target)
    {
        _target = target;
        _listener.Start();
        _ = Task.Run(Accept);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>How long everything takes.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>How much goes through at a time.</summary>
    public int Bytes { get; set; } = 65536;

    /// <summary>Nobody gets through.</summary>
    public bool IsDown { get; set; }

    /// <summary>Connections stay open, but nothing comes through; what is sent meanwhile is lost.</summary>
    public bool IsSilent { get; set; }

    /// <summary>The server hears everything, but what it says waits until this ends.</summary>
    public bool HoldsAnswers { get; set; }

    public void Cut()
    {
        foreach (var client in _open.Keys)
            client.Close();
    }

    public void Mend() => (Delay, Bytes, IsDown, IsSilent, HoldsAnswers) = (TimeSpan.Zero, 65536, false, false, false);

    public void Dispose()
    {
        _listener.Stop();
        Cut();
    }

    async Task Accept()
    {
        try
        {
            while (true)
                _ = Connect(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    async Task Connect(TcpClient near)
    {
        using (near)
        using (var far = new TcpClient())
        {
            if (IsDown)
                return;
            _open[near] = _open[far] = true;
            try
            {
                await far.ConnectAsync(IPAddress.Loopback, _target);
                near.NoDelay = far.NoDelay = true;
                await await Task.WhenAny(Carry(near, far, isAnswer: false), Carry(far, near, isAnswer: true));
            }
            catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
            {
                // One end has gone, so the other goes too.
            }
            _open.TryRemove(near, out _);
            _open.TryRemove(far, out _);
        }
    }

    async Task Carry(TcpClient from, TcpClient to, bool isAnswer)
    {
        var (input, output) = (from.GetStream(), to.GetStream());
        var buffer = new byte[65536];
        var wasSilent = false;
        while (await input.ReadAsync(buffer.AsMemory(0, Bytes)) is > 0 and var count)
        {
            if (Delay > TimeSpan.Zero)
                await Task.Delay(Delay);
            while (isAnswer && HoldsAnswers)
                await Task.Delay(1);
            // A stream with a hole in it is worth nothing any more.
            wasSilent |= IsSilent;
            if (!wasSilent)
                await output.WriteAsync(buffer.AsMemory(0, count));
        }
    }
}

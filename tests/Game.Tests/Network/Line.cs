using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Fieldmark.Game.Tests.Network;

/// <summary>Stands between client and backend, and does what bad lines do: break, fall silent, come back.</summary>
public sealed class Line : IDisposable
{
    static readonly Task Stranded = new TaskCompletionSource().Task;

    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentDictionary<TcpClient, bool> _open = [];
    volatile TaskCompletionSource _calls = new(), _answers = new();
    volatile int _target;
    volatile bool _isCut;
    volatile int _generation;

    public Line(int target)
    {
        _target = target;
        _calls.SetResult();
        _answers.SetResult();
        _listener.Start();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Breaks all connections and refuses new ones.</summary>
    public void Cut()
    {
        _isCut = true;
        foreach (var client in _open.Keys)
            client.Close();
    }

    /// <summary>Keeps all connections open, but nothing gets through.</summary>
    public void Silence()
    {
        _calls = new();
        SilenceAnswers();
    }

    /// <summary>The backend still hears the client, but not the other way round.</summary>
    public void SilenceAnswers() => _answers = new();

    /// <summary>
    /// What is connected stays so and is never heard of again; new connections work. So it is after a change of networks.
    /// </summary>
    public void Strand() => _generation++;

    public void Restore(int? target = null)
    {
        _target = target ?? _target;
        _isCut = false;
        _calls.TrySetResult();
        _answers.TrySetResult();
    }

    public void Dispose()
    {
        _listener.Stop();
        Cut();
        _calls.TrySetResult();
        _answers.TrySetResult();
    }

    async Task Accept()
    {
        while (true)
        {
            TcpClient near;
            try { near = await _listener.AcceptTcpClientAsync().ConfigureAwait(false); }
            catch (Exception) { return; }
            if (_isCut)
                near.Close();
            else
                _ = Connect(near);
        }
    }

    async Task Connect(TcpClient near)
    {
        var generation = _generation;
        using var far = new TcpClient();
        _open[near] = _open[far] = true;
        try
        {
            // A cut between accepting and here has missed this connection.
            if (_isCut)
                throw new IOException("The line is cut.");
            near.NoDelay = far.NoDelay = true;
            await far.ConnectAsync(IPAddress.Loopback, _target).ConfigureAwait(false);
            await Task.WhenAny(Pump(near, far, () => generation == _generation ? _calls.Task : Stranded), Pump(far, near, () =>
                generation == _generation ? _answers.Task : Stranded)).ConfigureAwait(false);
        }
        catch (Exception) { /* The other side is gone. */ }
        near.Close();
        _open.TryRemove(near, out _);
        _open.TryRemove(far, out _);
    }

    static async Task Pump(TcpClient from, TcpClient to, Func<Task> flow)
    {
        var buffer = new byte[64 * 1024];
        while (await from.GetStream().ReadAsync(buffer).ConfigureAwait(false) is > 0 and var read)
        {
            await flow().ConfigureAwait(false);
            await to.GetStream().WriteAsync(buffer.AsMemory(0, read)).ConfigureAwait(false);
        }
    }
}

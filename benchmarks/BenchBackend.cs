using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Network;

namespace Fieldmark.Bench;

/// <summary>A new backend in this process, and a folder for it and one game that goes when it does.</summary>
sealed class BenchBackend : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly LocalBackend _backend;

    /// <param name="change">Without it the backend draws no picture before it is asked for it.</param>
    public BenchBackend(Func<LocalBackendOptions, LocalBackendOptions>? change = null)
    {
        var usual = new LocalBackendOptions { Folder = _folder["backend"], DrawAhead = false };
        var options = change?.Invoke(usual) ?? usual;
        // Not on this thread, whose continuations may be waiting for a frame of the game.
        _backend = Task.Run(() => LocalBackend.Start(options)).Result;
    }

    public IServiceProvider Services => _backend.Services;

    /// <summary>What leads a game here.</summary>
    public GameOptions GameOptions => new()
    {
        DataFolder = _folder["client"],
        ConfigOverrides = [BackendAddress.OnThisMachine(_backend.GrpcPort, _backend.FilePort).Configuration],
    };

    public void Dispose()
    {
        Task.Run(async () => await _backend.DisposeAsync()).Wait();
        _folder.Dispose();
    }
}

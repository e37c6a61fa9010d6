using Fieldmark.Backend;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Fieldmark.Game.App.Configuration;
using Newtonsoft.Json;

namespace Fieldmark.Desktop;

/// <summary>The game and, since it can't be played without one, a backend in the same process.</summary>
sealed class LocalGame : IDisposable
{
    readonly Task<LocalBackend> _backend;
    readonly GameClient _client;

    public LocalGame(Runtime runtime)
    {
        var folder = runtime.Device.Folders.Data;
        // Both take their time to start, so they start together; nobody calls the backend before the splash is over.
        _backend = Task.Run(() => LocalBackend.Start(new() { Folder = Path.Join(folder, "backend") }));
        _client = new GameClient(runtime, new GameOptions());
        TellPorts(runtime);
    }

    async void TellPorts(Runtime runtime)
    {
        try
        {
            var backend = await _backend;
            var local = new { port = backend.GrpcPort, updatesUrl = $"http://127.0.0.1:{backend.FilePort}/" };
            _client.Get<ConfigService>().Override(JsonConvert.SerializeObject(new { clusters = new { local } }));
        }
        catch (Exception e)
        {
            // The game then says that it has no connection, and another cluster can still be chosen.
            runtime.Log.Exception(e);
        }
    }

    public void Dispose()
    {
        _client.Dispose();
        // Not on the game's thread, which runs no more continuations.
        Task.Run(async () =>
        {
            if (!_backend.IsFaulted)
                await (await _backend).DisposeAsync();
        }).Wait(TimeSpan.FromSeconds(5));
    }
}

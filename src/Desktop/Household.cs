using Fieldmark.Backend;
using Fieldmark.Client.Network;
using Fieldmark.Engine;
using Fieldmark.Engine.Platform;

namespace Fieldmark.Desktop;

/// <summary>
/// Who plays, where his files lie, and his backend unless another is named. It needs no window, so it starts before that.
/// </summary>
sealed class Household : IDisposable
{
    readonly EngineLogger _log;
    readonly Elsewhere? _elsewhere;

    public Household(Arguments arguments, EngineLogger log)
    {
        // Somebody else, or a picture, must never touch what this machine's player has.
        Guest = arguments.Player ?? (arguments.Picture == null ? null : "new");
        _elsewhere = arguments.Backend == null ? null : new(arguments.Backend, Path.Join(Folders.Default.Data, "elsewhere"));
        FindingFolder = Guest != null ? Task.FromResult(Directory.CreateTempSubdirectory("fieldmark-").FullName)
            : _elsewhere == null ? Task.FromResult(Directory.CreateDirectory(Folders.Default.Data).FullName)
            : Task.Run(_elsewhere.FindFolder);
        _log = log;
        if (_elsewhere == null)
            StartBackend();
    }

    /// <summary>"new" or "rich"; none for this machine's own player.</summary>
    public string? Guest { get; }

    /// <summary>A backend elsewhere may take a while to say whose it is.</summary>
    public Task<string> FindingFolder { get; }

    public string Folder => FindingFolder.GetAwaiter().GetResult();

    public Task<LocalBackend>? Backend { get; private set; }

    /// <summary>Leads to the backend once it listens, or has proved who it is. After an attempt that has failed it is tried again.</summary>
    public async Task<BackendAddress> Join()
    {
        if (_elsewhere != null)
            return await _elsewhere.Join();
        if (Backend is not { IsFaulted: false })
            StartBackend();
        var backend = await Backend!;
        return BackendAddress.OnThisMachine(backend.GrpcPort, backend.FilePort);
    }

    void StartBackend() => Backend = Task.Run(Start);

    // Not on the game's thread, which runs no more continuations.
    public void Dispose() => Task.Run(async () =>
    {
        if (Backend != null && await Task.WhenAny(Backend) is { IsCompletedSuccessfully: true } started)
            await started.Result.DisposeAsync();
        if (Guest != null)
            Directory.Delete(Folder, true);
    }).Wait(TimeSpan.FromSeconds(5));

    async Task<LocalBackend> Start()
    {
        var backend = await LocalBackend.Start(new()
        {
            Folder = Path.Join(Folder, "backend"),
            RichPlayers = Guest == "rich",
            DrawAhead = Guest == null,
            Time = AwakeTime.Provider,
            Log = new LineLog(line => _log.Error(line)),
        });
        _log.Info("The backend listens.");
        WarmUp.Lines(backend, _log);
        return backend;
    }
}

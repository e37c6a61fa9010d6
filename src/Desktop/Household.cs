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
    public Household(Arguments arguments, ConsoleLogger log)
    {
        // Somebody else, or a picture, must never touch what this machine's player has.
        Guest = arguments.Player ?? (arguments.Picture == null ? null : "new");
        Folder = Guest == null ? OwnFolder(arguments.Backend) : Directory.CreateTempSubdirectory("fieldmark-").FullName;
        if (arguments.Backend == null)
            Backend = Task.Run(() => Start(log));
    }

    /// <summary>"new" or "rich"; none for this machine's own player.</summary>
    public string? Guest { get; }

    public string Folder { get; }

    public Task<LocalBackend>? Backend { get; }

    // Not on the game's thread, which runs no more continuations.
    public void Dispose() => Task.Run(async () =>
    {
        if (Backend != null && await Task.WhenAny(Backend) is { IsCompletedSuccessfully: true } started)
            await started.Result.DisposeAsync();
        if (Guest != null)
            Directory.Delete(Folder, true);
    }).Wait(TimeSpan.FromSeconds(5));

    /// <summary>Another backend has a folder of its own, so that it is never shown what opens the accounts of this machine's.</summary>
    static string OwnFolder(BackendAddress? backend) =>
        backend == null ? Folders.Default.Data : Path.Join(Folders.Default.Data, "elsewhere", backend.Host);

    async Task<LocalBackend> Start(ConsoleLogger log)
    {
        var backend = await LocalBackend.Start(new()
        {
            Folder = Path.Join(Folder, "backend"),
            RichPlayers = Guest == "rich",
            DrawAhead = Guest == null,
            Log = new LineLog(line => log.Error(line)),
        });
        log.Info("The backend listens.");
        WarmUp.Lines(backend, log);
        return backend;
    }
}

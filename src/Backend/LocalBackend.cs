using Fieldmark.Backend.Files;
using Fieldmark.Backend.Storage;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend;

/// <summary>
/// The backend of a folder. There is one, however many programs use it: the first runs it, and when that ends another goes on with it.
/// A program can use several, each with a folder of its own.
/// </summary>
public sealed class LocalBackend : IAsyncDisposable
{
    // The clients of a program that has ended keep asking; nobody sees so short a gap.
    static readonly TimeSpan TakeOverEvery = TimeSpan.FromMilliseconds(250);

    /// <summary>What the systems call a file that another program has open. A disk that is full or write-protected is not meant.</summary>
    const int TakenOnLinux = 11, TakenOnMacOS = 35, TakenOnWindows = unchecked((int)0x80070020);

    readonly LocalBackendOptions _options;
    readonly CancellationTokenSource _closing = new();
    Task _takingOver = Task.CompletedTask;
    Ports? _othersPorts;
    FileStream? _claim;
    RunningBackend? _own;

    LocalBackend(LocalBackendOptions options) => _options = options;

    /// <summary>The address by which programs on this machine get there.</summary>
    public string Host => Ports.Host;

    /// <summary>Speaks HTTP/2 in clear text.</summary>
    public int GrpcPort => Ports.Grpc;

    /// <summary>Speaks HTTP/1.1 and serves the live files.</summary>
    public int FilePort => Ports.Files;

    /// <summary>Otherwise another program runs the backend of this folder.</summary>
    public bool IsOwn => _own is not null;

    /// <summary>What happened on the way to listening, and how long each step took.</summary>
    public IReadOnlyList<(string Step, TimeSpan Took)> StartUp => _own?.StartUp ?? [];

    /// <summary>For tests and benchmarks, which put players into states that would take long to reach.</summary>
    public IServiceProvider Services => _own!.Host.Services;

    /// <summary>Whoever starts a backend for a player has to tell him of this.</summary>
    public Damage Damage => _own?.Damage ?? Damage.None;

    /// <summary>Whether there already was an account when this backend began to run; unknown of one that another program runs.</summary>
    public bool HadAccounts => _own?.HadAccounts ?? false;

    Ports Ports => _own?.Ports ?? _othersPorts!;

    /// <summary>
    /// Starts the backend of a folder and returns once it listens. When another program already runs it, the answer
    /// leads to that one, and takes its place on the same ports as soon as it ends. Fails with an <see cref="IOException"/> when the
    /// folder can't be written to.
    /// </summary>
    public static async Task<LocalBackend> Start(LocalBackendOptions options)
    {
        try
        {
            OwnerOnly.MakeFolder(options.Folder);
            PictureFiles.GiveBackRoom(options);

            var backend = new LocalBackend(options);
            using var turn = await backend.TurnToStart();
            if (!await backend.TryRun())
            {
                backend._othersPorts = Ports.Read(options.Folder) ?? throw new IOException("Its ports are unknown.");
                backend._takingOver = backend.TakeOver();
            }
            return backend;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException)
        {
            throw new IOException($"The backend can't use its folder {options.Folder}: {failure.Message}", failure);
        }
    }

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync();
        await _takingOver;
        if (_own is not null)
            await _own.DisposeAsync();
        _claim?.Dispose();
    }

    /// <summary>Waits until the other program is gone, and then runs the backend here. What is in the way is said once.</summary>
    async Task TakeOver()
    {
        for (var said = ""; !IsOwn;)
        {
            try
            {
                await Task.Delay(TakeOverEvery, _closing.Token);
                using var turn = await TurnToStart();
                await TryRun();
            }
            catch (OperationCanceledException) when (_closing.IsCancellationRequested)
            {
                return;
            }
            catch (Exception failure) when (failure.Message == said)
            {
                // There may be room on the disk at the next try.
            }
            catch (Exception failure)
            {
                said = failure.Message;
                _options.Log?.CreateLogger(nameof(LocalBackend))
                    .LogError(failure, "The backend of another program has ended, and can't be continued");
            }
        }
    }

    /// <summary>Runs the backend here, unless another program does.</summary>
    async Task<bool> TryRun()
    {
        var claim = TryClaim("running");
        if (claim is null)
            return false;
        try
        {
            // The clients of the program before look for it where that one was.
            _own = await RunningBackend.Start(_othersPorts is null ? _options : _options with { Address = _othersPorts.Address });
            _claim = claim;
            return true;
        }
        catch
        {
            claim.Dispose();
            throw;
        }
    }

    /// <summary>Programs start one after the other: while one is looking for free ports, those in the folder are not yet its own.</summary>
    async Task<FileStream> TurnToStart()
    {
        for (var tries = 0; tries < 1500; tries++)
        {
            if (TryClaim("starting") is { } turn)
                return turn;
            await Task.Delay(20);
        }
        throw new IOException("Another program holds it.");
    }

    /// <summary>Opens a file that only one program can have open; the system lets go of it when that program ends.</summary>
    FileStream? TryClaim(string name)
    {
        var file = Path.Combine(_options.Folder, name);
        try
        {
            return OwnerOnly.Open(file, FileShare.None);
        }
        catch (IOException failure) when (failure.HResult is TakenOnLinux or TakenOnMacOS or TakenOnWindows)
        {
            return null;
        }
        catch (UnauthorizedAccessException) when (File.Exists(file))
        {
            // There is nothing in it, so another one will do.
            File.Delete(file);
            return TryClaim(name);
        }
    }
}

using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Downloads live files: those that are required before the game starts, all others when somebody first wants them. At most one of
/// each kind is on its way at a time. The transfers run beside the game; everything else happens on its thread.
/// </summary>
/// <param name="transport">Carries the requests, if not the usual line.</param>
public sealed class AssetDownloadService(HttpMessageHandler? transport = null) : IAssetDownloadService, IDisposable
{
    /// <param name="filename">Which file has changed, without what tells its form; null when any may have.</param>
    public delegate void PathChangedDel(string? filename);

    /// <summary>What the server called required when it was last heard of. With all of it here, the game can start without the server.</summary>
    sealed record RequiredFiles(string[]? Names = null);

    static readonly TimeSpan NextCheck = TimeSpan.FromMinutes(15), NextCheckWithoutServer = TimeSpan.FromMinutes(1);

    readonly CancellationTokenSource _disposed = new();
    readonly SerialDisposable _nextCheck = new(), _lineIsBack = new();
    readonly DownloadQueue _queue = new();

    /// <summary>What the server has, this device lacks, and the game can do without for now.</summary>
    readonly Dictionary<string, DownloadAsset> _cachedDownloadableFiles = [];

    /// <summary>How many wait for a file, whatever its form.</summary>
    readonly Dictionary<string, int> _interest = [];

    readonly HashSet<CachedFileInfo> _damaged = [];
    readonly DeviceRecord<RequiredFiles> _requiredFiles = new("requiredFiles.sav", static () => new());
    IReadOnlyList<IAssetCache> _assetCaches = [];
    AssetTransfer _transfer = null!;
    IJSONService _jsonService = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    Task? _check, _downloading;
    long _required, _received;

    /// <summary>Whether the graphics card reads ETC2 pictures. Those of desktops don't.</summary>
    public bool SupportsEtc2 { get; init; }

    public float Progress => _required == 0 ? 0 : Math.Min(1, (float)Interlocked.Read(ref _received) / _required);

    public event PathChangedDel? PathChanged;

    IAssetCache Writable => _assetCaches.First(static cache => cache.IsModifiable());

    void Initialise(
        IRequestSettings requestSettings, IJSONService jsonService, IErrorService errorService, IGameLogger logger, Runtime runtime,
        PersistentStore store, IFileIo fileIo, NetworkErrorMonitor monitor)
    {
        (_jsonService, _errorService, _logger, _runtime) = (jsonService, errorService, logger, runtime);
        _transfer = new AssetTransfer(transport, requestSettings, runtime.TimeProvider);
        _requiredFiles.Attach(store, fileIo, logger, runtime);
        // Whatever has failed meanwhile would wait for minutes, and a backend that comes back may have newer pictures.
        _lineIsBack.Disposable = monitor.IsConnected.Skip(1).Where(static isConnected => isConnected).Subscribe(_ => CheckNow());
    }

    public void Initialise(IReadOnlyList<IAssetCache> assetCaches)
    {
        _assetCaches = assetCaches;
        _requiredFiles.Load();
        (_downloading ??= Task.Run(DownloadWanted)).RunOn();
    }

    public void Dispose()
    {
        _disposed.Cancel();
        _lineIsBack.Dispose();
        _nextCheck.Dispose();
        _requiredFiles.Dispose();
        _transfer.Dispose();
    }

    public IObservable<Unit> CheckForRequiredUpdates() => Observable.Defer(() =>
    {
        // Whoever asks while a check is running waits for that one.
        if (_check is not { IsCompleted: false })
            _check = Check(isNeeded: true);
        return _check.ToObservable().ObserveOn(_runtime.MainThread);
    });

    public IObservable<CachedFileInfo> GetCachedFileInfo(string filename) => Observable.Create<CachedFileInfo>(observer =>
    {
        var trimmed = AssetVariants.Trim(filename);
        _interest[trimmed] = _interest.GetValueOrDefault(trimmed) + 1;
        PathChanged += Changed;
        observer.OnNext(GetFileInfo(filename));
        return () =>
        {
            PathChanged -= Changed;
            if (--_interest[trimmed] > 0)
                return;
            _interest.Remove(trimmed);
            foreach (var candidate in AssetVariants.Candidates(filename, SupportsEtc2))
                _queue.GiveUp(candidate);
        };

        void Changed(string? changed)
        {
            if (string.IsNullOrEmpty(changed) || changed == trimmed)
                observer.OnNext(GetFileInfo(filename));
        }
    });

    public string? GetETag(string filename) =>
        _assetCaches.FirstOrDefault(cache => cache.FileExists(filename, null))?.GetFileInfo(filename).Etag
        ?? _cachedDownloadableFiles.GetValueOrDefault(filename).ETag;

    public void QueueDownload(string filename)
    {
        if (_cachedDownloadableFiles.TryGetValue(filename, out var asset))
            _queue.Add(asset);
    }

    public void Replace(CachedFileInfo damaged)
    {
        _damaged.Add(damaged);
        CheckNow();
    }

    CachedFileInfo GetFileInfo(string filename)
    {
        var candidates = AssetVariants.Candidates(filename, SupportsEtc2);
        foreach (var candidate in candidates)
            QueueDownload(candidate);
        foreach (var cache in _assetCaches)
            foreach (var candidate in candidates)
                if (cache.FileExists(candidate, null))
                    return cache.GetFileInfo(candidate);
        return new CachedFileInfo();
    }

    /// <param name="isNeeded">Whether the game can't go on before this has succeeded. Otherwise a failure is nobody's concern.</param>
    async Task Check(bool isNeeded)
    {
        _logger.Info("AssetDownloadService: Checking for required updates...");
        Dictionary<string, AssetEntry>? files;
        try
        {
            files = await Task.Run(GetAssetList);
        }
        catch (Exception e) when (!_disposed.IsCancellationRequested && _requiredFiles.Value.Names?.All(IsHere) == true)
        {
            _logger.Warning($"AssetDownloadService: The game goes on with the live files that are here. {e.Message}");
            CheckAgain(NextCheckWithoutServer);
            return;
        }
        _logger.Info("AssetDownloadService: Manifest downloaded...");
        var download = Observable.FromAsync(DownloadRequired).ObserveOn(_runtime.MainThread)
            .Catch((Exception e) => Observable.Throw<Unit>(new ClientException(
                IsOfDisk(e) ? ErrorCodes.FolderNotWritable : ErrorCodes.RequiredDataFailed,
                "Asset download service unable to download required assets",
                e)));
        await (isNeeded ? download.UseErrorService(_errorService, retry: true) : download).ToTask(_disposed.Token);
        _logger.Info("AssetDownloadService: Downloaded required asset(s)");
        CheckAgain(NextCheck);

        async Task DownloadRequired()
        {
            // Another attempt needs another list: the server may no longer have the versions that were on the first.
            var required = Plan(files ?? await Task.Run(GetAssetList));
            files = null;
            var cache = Writable;
            foreach (var asset in required)
                Register(asset, await Task.Run(() => DownloadNeeded(asset, cache)));
        }

        async Task<string?> DownloadNeeded(DownloadAsset asset, IAssetCache cache)
        {
            for (var tries = 0; ; tries++)
                try
                {
                    return await Download(asset, cache, size => Interlocked.Add(ref _received, size));
                }
                // Another game that starts on the same folder takes what is half written for the remains of a crash.
                catch (FileNotFoundException) when (tries < 3)
                {
                    _logger.Info($"AssetDownloadService: '{asset.Filename}' was removed while it came.");
                }
        }
    }

    /// <summary>Only writing meets the disk: a line that breaks while it is read from says so in its own way.</summary>
    static bool IsOfDisk(Exception failure) => failure is UnauthorizedAccessException or IOException and not HttpIOException;

    /// <summary>The check that is running may have missed what has changed, and the first one is still to come.</summary>
    void CheckNow() =>
        _check?.ContinueWith(_ => _runtime.MainThread.Post(() => CheckAgain(TimeSpan.Zero)), TaskScheduler.Default);

    void CheckAgain(TimeSpan later) => _nextCheck.Disposable = _runtime.After(later, async () =>
    {
        try
        {
            await (_check = Check(isNeeded: false));
        }
        catch (Exception) when (_disposed.IsCancellationRequested)
        {
            // The game ends.
        }
        catch (Exception e)
        {
            _logger.Exception(e);
            CheckAgain(NextCheckWithoutServer);
        }
    });

    /// <summary>Asks the server for its list, and leaves of it what is of use on this device.</summary>
    async Task<Dictionary<string, AssetEntry>> GetAssetList()
    {
        using var body = new MemoryStream();
        await _transfer.CopyList(body, _disposed.Token);
        var files = _jsonService.Deserialise<AssetList>(body.ToArray())?.Files
            ?? throw new InvalidDataException("The server's list of live files is empty.");
        foreach (var filename in files.Keys.Where(filename => !FileAssetCache.Accepts(filename)).ToArray())
        {
            _logger.Warning($"AssetDownloadService: \"{filename}\" is no name for a live file.");
            files.Remove(filename);
        }
        return files.Where(file => AssetVariants.IsBest(file.Key, files, SupportsEtc2)).ToDictionary();
    }

    /// <summary>Removes what is out of date and remembers what can be downloaded. Answers what must be, smallest first.</summary>
    DownloadAsset[] Plan(Dictionary<string, AssetEntry> files)
    {
        Writable.ClearOldFiles(files.Where(file => !HasShipped(file.Key, file.Value.ETag) && !IsDamaged(file.Key)).ToDictionary());
        _damaged.Clear();
        _requiredFiles.Change(new([.. files.Where(file => file.Value.Required).Select(file => file.Key)]));
        var missing = files.Where(file => !_assetCaches.Any(cache => cache.FileExists(file.Key, file.Value.ETag)))
            .ToLookup(file => file.Value.Required, file => new DownloadAsset(file.Key, file.Value.ETag, file.Value.Size));
        _cachedDownloadableFiles.Clear();
        foreach (var asset in missing[false])
            _cachedDownloadableFiles.Add(asset.Filename, asset);
        _logger.Info($"AssetDownloadService: Caching {_cachedDownloadableFiles.Count} downloadable asset(s) for later...");
        _logger.Info($"AssetDownloadService: Downloading {missing[true].Count()} required asset(s)...");
        (_received, _required) = (0, missing[true].Sum(asset => (long)asset.Size));
        // Everybody looks again, and so the new versions of what is on the screen are queued.
        _queue.GiveUpAll();
        PathChanged?.Invoke(null);
        return [.. missing[true].OrderBy(asset => asset.Size)];
    }

    bool HasShipped(string filename, string? etag) =>
        _assetCaches.Any(cache => !cache.IsModifiable() && !cache.IsOverride() && cache.FileExists(filename, etag ?? ""));

    bool IsDamaged(string filename) =>
        _damaged.Count > 0 && Writable.FileExists(filename, null) && _damaged.Contains(Writable.GetFileInfo(filename));

    bool IsHere(string filename) => _assetCaches.Any(cache => cache.FileExists(filename, null)) && !IsDamaged(filename);

    /// <summary>Runs beside the game, as long as that does.</summary>
    async Task DownloadWanted()
    {
        while (!_disposed.IsCancellationRequested)
        {
            var asset = await _queue.Take(_disposed.Token);
            var download = DownloadOnDemand(asset);
            await Task.WhenAny(download);
            _runtime.MainThread.Post(() => Finish(asset, download).RunOn());
        }
    }

    async Task Finish(DownloadAsset asset, Task<string?> download)
    {
        try
        {
            Register(asset, await download);
        }
        catch (Exception) when (_disposed.IsCancellationRequested)
        {
            // The game ends.
        }
        catch (Exception e)
        {
            Failed(asset, e);
        }
    }

    async Task<string?> DownloadOnDemand(DownloadAsset asset)
    {
        try
        {
            return await Download(asset, Writable, null);
        }
        catch (Exception e) when (IsOfDisk(e))
        {
            // While the disk is full, pictures are shown all the same.
            return await Download(asset, Writable, null, inMemory: true);
        }
    }

    void Register(DownloadAsset asset, string? etag)
    {
        _queue.End(asset.Filename);
        // The server may have a newer one by now, which is then asked for.
        if (!_cachedDownloadableFiles.TryGetValue(asset.Filename, out var listed) || listed.ETag == asset.ETag)
        {
            if (!Writable.RegisterFileDownloaded(asset.Filename, etag))
                _logger.Warning($"AssetDownloadService: Asset '{asset.Filename}' already downloaded!");
            _logger.Info($"AssetDownloadService: Asset '{asset.Filename}' downloaded");
            _cachedDownloadableFiles.Remove(asset.Filename);
        }
        PathChanged?.Invoke(AssetVariants.Trim(asset.Filename));
    }

    void Failed(DownloadAsset asset, Exception e)
    {
        _queue.End(asset.Filename);
        // A line that was down or too slow for a while is no fault, nor is another game that clears up as it starts on the same folder:
        // the file is asked for again.
        if (e is HttpIOException or FileNotFoundException
            or HttpRequestException { InnerException: not HttpRequestException { StatusCode: not null } })
            _logger.Warning($"AssetDownloadService: '{asset.Filename}' has not arrived. {e.Message}");
        else
            _logger.Exception(e);
        if (!_cachedDownloadableFiles.TryGetValue(asset.Filename, out var current))
            return;
        _cachedDownloadableFiles[asset.Filename] = current with { Failures = current.Failures + 1 };
        // Whoever still shows an empty place then looks again, which is another attempt.
        _runtime.After(TimeSpan.FromSeconds(Math.Min(300, Math.Pow(2, current.Failures))), () =>
            PathChanged?.Invoke(AssetVariants.Trim(asset.Filename)));
    }

    /// <summary>Puts the file into the cache, and answers its tag.</summary>
    async Task<string?> Download(DownloadAsset asset, IAssetCache cache, Action<int>? received, bool inMemory = false)
    {
        _logger.Info($"AssetDownloadService: Downloading '{asset.Filename}' asset...");
        using var target = cache.GetDownloadHandler(asset.Filename, inMemory);
        var etag = await _transfer.Copy(asset, target.Body, received, _disposed.Token);
        target.Complete();
        return etag;
    }
}

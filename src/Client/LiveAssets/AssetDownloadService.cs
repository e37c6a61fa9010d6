using System.Net;
using System.Net.Sockets;
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Downloads live files: those that are required before the game starts, all others when somebody first wants them. At most one of
/// each kind is on its way at a time. The transfers run beside the game; everything else happens on its thread.
/// </summary>
public sealed class AssetDownloadService : IAssetDownloadService, IDisposable
{
    static readonly TimeSpan NextCheck = TimeSpan.FromMinutes(15), NextCheckWithoutServer = TimeSpan.FromMinutes(1);

    /// <summary>A server that has said nothing for so long won't say anything.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(15);

    readonly HttpClient _http = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new ExternalProxy(),
        // Follows the server when its name leads to another machine.
        PooledConnectionLifetime = TimeSpan.FromMinutes(15),
    })
    { Timeout = Timeout.InfiniteTimeSpan };
    readonly CancellationTokenSource _disposed = new();
    readonly SerialDisposable _nextCheck = new();
    readonly Subject<string?> _pathChanged = new();
    readonly DownloadQueue _queue = new();

    /// <summary>What the server has, this device lacks, and the game can do without for now.</summary>
    readonly Dictionary<string, DownloadAsset> _downloadable = [];
    IRequestSettings _requestSettings = null!;
    IJSONService _jsonService = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    FileAssetCache _updates = null!;
    WebRequestAssetCache _packaged = null!;
    Task? _check;
    long _required, _received;

    /// <summary>Whether the graphics card reads ETC2 pictures. Those of desktops don't.</summary>
    public bool SupportsEtc2 { get; init; }

    public float Progress => _required == 0 ? 0 : Math.Min(1, (float)Interlocked.Read(ref _received) / _required);

    void Initialise(
        IRequestSettings requestSettings, IJSONService jsonService, IErrorService errorService, IGameLogger logger, Runtime runtime,
        FileAssetCache updates, WebRequestAssetCache packaged)
    {
        (_requestSettings, _jsonService, _errorService, _logger, _runtime) = (requestSettings, jsonService, errorService, logger, runtime);
        (_updates, _packaged) = (updates, packaged);
        Task.Run(DownloadOnDemand);
    }

    public void Dispose()
    {
        _disposed.Cancel();
        _nextCheck.Dispose();
        _http.Dispose();
    }

    public IObservable<Unit> CheckForRequiredUpdates() => Observable.Defer(() =>
    {
        // Whoever asks while a check is running waits for that one.
        if (_check is not { IsCompleted: false })
            _check = Check(isNeeded: true);
        return _check.ToObservable().ObserveOn(_runtime.MainThread);
    });

    public IObservable<CachedFileInfo?> GetCachedFileInfo(string filename) => Observable.Create<CachedFileInfo?>(observer =>
    {
        var trimmed = AssetVariants.Trim(filename);
        _queue.AddInterest(trimmed);
        observer.OnNext(Find(filename));
        var changes = _pathChanged.Where(changed => changed == null || changed == trimmed).Select(_ => Find(filename)).Subscribe(observer);
        return () =>
        {
            changes.Dispose();
            _queue.RemoveInterest(trimmed);
        };
    });

    public void Replace(CachedFileInfo damaged)
    {
        if (_updates.Discard(damaged) is not { } asset)
            return;
        if (_updates.Required?.Contains(asset.Filename) == true)
        {
            // The check that is running may have counted it as here; the first one is still to come.
            _check?.ContinueWith(_ => _runtime.MainThread.Post(() => CheckAgain(TimeSpan.Zero)), TaskScheduler.Default);
            return;
        }
        _downloadable[asset.Filename] = asset;
        _pathChanged.OnNext(AssetVariants.Trim(asset.Filename));
    }

    CachedFileInfo? Find(string filename)
    {
        var candidates = AssetVariants.Candidates(filename, SupportsEtc2);
        foreach (var candidate in candidates)
            if (_downloadable.TryGetValue(candidate, out var asset))
                _queue.Add(asset);
        foreach (var cache in new AssetCache[] { _updates, _packaged })
            foreach (var candidate in candidates)
                if (cache.TryFind(candidate, null, out var file))
                    return file;
        return null;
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
        catch (Exception e) when (!_disposed.IsCancellationRequested && _updates.Required?.All(IsHere) == true)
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
            foreach (var asset in required)
                Register(asset, await Task.Run(() => Download(asset, size => Interlocked.Add(ref _received, size))));
        }

        bool IsHere(string filename) => _updates.TryFind(filename, null, out _) || _packaged.TryFind(filename, null, out _);
    }

    /// <summary>A line that breaks within a file is told by the same kind of exception as a full disk.</summary>
    static bool IsOfDisk(Exception failure) =>
        failure is UnauthorizedAccessException or IOException { InnerException: not SocketException } and not HttpIOException;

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
        await Get(AssetCache.ManifestFileName, null, body, null);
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
        _updates.ClearOldFiles(files.Where(file => !_packaged.TryFind(file.Key, file.Value.ETag ?? "", out _)).ToDictionary());
        _updates.Required = [.. files.Where(file => file.Value.Required).Select(file => file.Key)];
        var missing = files.Where(file =>
            !_updates.TryFind(file.Key, file.Value.ETag, out _) && !_packaged.TryFind(file.Key, file.Value.ETag, out _))
            .ToLookup(file => file.Value.Required, file => new DownloadAsset(file.Key, file.Value.ETag, file.Value.Size));
        _downloadable.Clear();
        foreach (var asset in missing[false])
            _downloadable.Add(asset.Filename, asset);
        _logger.Info($"AssetDownloadService: Caching {_downloadable.Count} downloadable asset(s) for later...");
        _logger.Info($"AssetDownloadService: Downloading {missing[true].Count()} required asset(s)...");
        (_received, _required) = (0, missing[true].Sum(asset => (long)asset.Size));
        // Everybody looks again, and so the new versions of what is on the screen are queued.
        _queue.Clear();
        _pathChanged.OnNext(null);
        return [.. missing[true].OrderBy(asset => asset.Size)];
    }

    async Task DownloadOnDemand()
    {
        try
        {
            while (true)
            {
                var asset = await _queue.Take(_disposed.Token);
                try
                {
                    var file = await Download(asset, null);
                    _runtime.MainThread.Post(() => Register(asset, file));
                }
                catch (Exception e) when (!_disposed.IsCancellationRequested)
                {
                    _runtime.MainThread.Post(() => Failed(asset, e));
                }
            }
        }
        catch (Exception) when (_disposed.IsCancellationRequested)
        {
            // The game ends.
        }
    }

    void Register(DownloadAsset asset, (string? Etag, string Sum) file)
    {
        _queue.Forget(asset);
        _updates.Register(asset.Filename, file.Etag, file.Sum);
        _logger.Info($"AssetDownloadService: Asset '{asset.Filename}' downloaded");
        // The server may have a newer one by now.
        if (_downloadable.GetValueOrDefault(asset.Filename)?.ETag == asset.ETag)
            _downloadable.Remove(asset.Filename);
        _pathChanged.OnNext(AssetVariants.Trim(asset.Filename));
    }

    void Failed(DownloadAsset asset, Exception e)
    {
        _queue.Forget(asset);
        // A line that was down or too slow for a while is no fault: the file is asked for again.
        if (e is HttpIOException or HttpRequestException { InnerException: not HttpRequestException { StatusCode: not null } })
            _logger.Warning($"AssetDownloadService: '{asset.Filename}' has not arrived. {e.Message}");
        else
            _logger.Exception(e);
        if (!_downloadable.TryGetValue(asset.Filename, out var current))
            return;
        _downloadable[asset.Filename] = current with { Failures = asset.Failures + 1 };
        // Whoever still shows an empty place then looks again, which is another attempt.
        _runtime.After(TimeSpan.FromSeconds(Math.Min(300, Math.Pow(2, asset.Failures))), () =>
            _pathChanged.OnNext(AssetVariants.Trim(asset.Filename)));
    }

    /// <summary>Puts the file into the cache, in exactly the version that was listed, and answers its tag and checksum.</summary>
    async Task<(string? Etag, string Sum)> Download(DownloadAsset asset, Action<int>? received)
    {
        _logger.Info($"AssetDownloadService: Downloading '{asset.Filename}' asset...");
        string? etag = null;
        var sum = await _updates.Write(asset.Filename, async file =>
        {
            etag = await Get(asset.Filename, asset.ETag, file, received);
            if (string.IsNullOrEmpty(asset.ETag))
                return;
            if (etag == null)
                throw new InvalidDataException(
                    $"AssetDownloadService: No '{asset.Filename}' etag received for some reason! Marking download as failed...");
            if (etag != asset.ETag)
                throw new InvalidDataException(
                    $"AssetDownloadService: Unexpected '{asset.Filename}' etag! Expected '{asset.ETag}' but got '{etag}'!");
        });
        return (etag, sum);
    }

    /// <summary>Copies a file of the server, and answers its tag.</summary>
    async Task<string?> Get(string filename, string? etag, Stream target, Action<int>? received)
    {
        var server = await _requestSettings.ApiSettings.Select(settings => settings.Cluster.UpdatesUrl)
            .FirstAsync(url => !string.IsNullOrEmpty(url)).ToTask(_disposed.Token);
        var url = $"{server!.TrimEnd('/')}/LiveAssets/{string.Join('/', filename.Split('/').Select(Uri.EscapeDataString))}";
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        if (!string.IsNullOrEmpty(etag))
            request.Headers.TryAddWithoutValidation("If-Match", etag);
        using var silence = new CancellationTokenSource(LongestSilence, _runtime.TimeProvider);
        using var ended = CancellationTokenSource.CreateLinkedTokenSource(silence.Token, _disposed.Token);
        var status = 0;
        try
        {
            using var response = await _http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, ended.Token);
            status = (int)response.StatusCode;
            response.EnsureSuccessStatusCode();
            await using var body = await response.Content.ReadAsStreamAsync(ended.Token);
            var buffer = new byte[64 * 1024];
            for (int size; (size = await body.ReadAsync(buffer, ended.Token)) > 0; received?.Invoke(size))
            {
                await target.WriteAsync(buffer.AsMemory(0, size), ended.Token);
                silence.CancelAfter(LongestSilence);
            }
            return response.StatusCode == HttpStatusCode.OK && response.Headers.NonValidated.TryGetValues("ETag", out var tags)
                ? tags.ToString()
                : null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException && !_disposed.IsCancellationRequested)
        {
            var problem = status switch
            {
                412 => "Possible asset etag mismatch",
                404 => "Possible asset missing",
                _ => "Unknown network error",
            };
            throw new HttpRequestException($"AssetDownloadService: {problem}: ResponseCode=\"{status}\" Url=\"{url}\" Etag=\"{etag}\"", e);
        }
    }
}

using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Keeps at most one object for each live file, whoever uses it, and replaces it when the file changes. It goes one frame after its
/// last user, so that whoever lets go and takes it again at once still finds it.
/// </summary>
sealed class AssetLoadRequestContainer<T> : IDisposable where T : class
{
    readonly Runtime _runtime;
    readonly IGameLogger _logger;
    readonly IAssetDownloadService _downloads;
    readonly Func<string, T> _load;
    readonly Action<T>? _unload;
    readonly int _maxLoadOperations;
    readonly Dictionary<string, AssetRequest> _assetRequests = [];
    readonly CoroQueue<AssetRequest> _loadRequests;
    readonly CancellationTokenSource _disposed = new();
    int _loading;

    /// <param name="load">Makes the object from the file at a path. It runs beside the game.</param>
    /// <param name="maxLoadOperations">How many objects are made at once.</param>
    public AssetLoadRequestContainer(
        Runtime runtime, IGameLogger logger, IAssetDownloadService downloads, Func<string, T> load, Action<T>? unload = null,
        int maxLoadOperations = 1)
    {
        (_runtime, _logger, _downloads, _load, _unload, _maxLoadOperations) = (runtime, logger, downloads, load, unload, maxLoadOperations);
        _loadRequests = new(runtime.Frames);
        runtime.MainThread.Post(() => _ = ProcessQueue());
    }

    /// <summary>The object as soon as it is there, and each one that replaces it.</summary>
    public IObservable<T> LoadAsset(string filename) => Observable.Create<T>(observer =>
    {
        if (!_assetRequests.TryGetValue(filename, out var request))
            _assetRequests.Add(filename, request = new AssetRequest(this, filename));
        return request.Subscribe(observer);
    });

    /// <summary>Whether the object is there, so that <see cref="LoadAsset"/> yields it at once.</summary>
    public bool Has(string filename) => _assetRequests.GetValueOrDefault(filename)?.IsLoaded == true;

    public void Dispose() => _disposed.Cancel();

    async Task ProcessQueue()
    {
        try
        {
            while (true)
            {
                if (_loadRequests.Count == 0)
                    await _loadRequests.Wait(_disposed.Token);
                if (_loading >= _maxLoadOperations)
                    await _runtime.Frames.Until(() => _loading < _maxLoadOperations, _disposed.Token);
                // Many are scrolled past before it is their turn.
                if (_loadRequests.Pop() is { IsWanted: true } request)
                    _ = Load(request);
            }
        }
        catch (OperationCanceledException)
        {
            // The game ends.
        }
    }

    async Task Load(AssetRequest request)
    {
        var file = request.Begin();
        _loading++;
        try
        {
            if (await Task.Run(() => file.IsWhole() ? _load(file.FilePath) : null) is { } asset)
                request.Complete(asset);
            else
            {
                request.Fail();
                _logger.Warning($"'{request.Filename}' is damaged, and is downloaded again.");
                _downloads.Replace(file);
            }
        }
        catch (Exception e)
        {
            request.Fail();
            _logger.Error($"Unable to load '{request.Filename}'. Error: {e.Message}");
        }
        finally
        {
            _loading--;
        }
    }

    /// <summary>One file, from its first user to its last.</summary>
    sealed class AssetRequest(AssetLoadRequestContainer<T> parent, string filename)
    {
        readonly BehaviorSubject<T?> _asset = new(null);
        IDisposable? _path;
        CachedFileInfo? _next, _current;
        int _refCount;

        public string Filename => filename;

        public bool IsWanted => _refCount > 0;

        public bool IsLoaded => _asset.Value != null;

        public IDisposable Subscribe(IObserver<T> observer)
        {
            if (_refCount++ == 0)
                _path = parent._downloads.GetCachedFileInfo(filename).Subscribe(PathChanged);
            return new CompositeDisposable(
                _asset.Where(asset => asset != null).Subscribe(observer!), Disposable.Create(() => _ = Release()));
        }

        public CachedFileInfo Begin()
        {
            _current = _next!;
            _next = null;
            return _current;
        }

        public void Complete(T asset)
        {
            if (!IsWanted)
            {
                parent._unload?.Invoke(asset);
                return;
            }
            var old = _asset.Value;
            _asset.OnNext(asset);
            if (old != null)
                _ = Unload(old);
        }

        /// <summary>The same file is another attempt when it is announced again.</summary>
        public void Fail() => _current = null;

        void PathChanged(CachedFileInfo? file)
        {
            if (file == null || (file == _current && !string.IsNullOrEmpty(file.Etag)))
                return;
            if (_next == null)
                parent._loadRequests.Push(this);
            _next = file;
        }

        async Task Release()
        {
            await parent._runtime.Frames.Next();
            if (--_refCount > 0)
                return;
            _path?.Dispose();
            parent._assetRequests.Remove(filename);
            if (_asset.Value is { } asset)
                parent._unload?.Invoke(asset);
        }

        async Task Unload(T old)
        {
            // By then everybody shows the new one.
            await parent._runtime.Frames.Next();
            parent._unload?.Invoke(old);
        }
    }
}

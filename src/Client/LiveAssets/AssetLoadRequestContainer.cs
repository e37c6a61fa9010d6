using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Keeps at most one object for each live file, whoever uses it, and replaces it when the file changes. It goes one frame after its
/// last user, so that whoever lets go and takes it again at once still finds it.
/// </summary>
/// <param name="resolveAssetPathAction">Tells where the file lies, now and whenever that may have changed.</param>
/// <param name="loadAction">Makes the object of the file with this id; none when that can't be done.</param>
/// <param name="maxLoadOperations">How many objects are made at once.</param>
public sealed class AssetLoadRequestContainer<T>(
    Func<string, IObservable<CachedFileInfo>> resolveAssetPathAction, Func<CachedFileInfo, string, Task<T?>> loadAction,
    Action<T>? unloadAction = null, int maxLoadOperations = 1) : IDisposable where T : class
{
    readonly Dictionary<string, AssetRequest> _assetRequests = [];
    readonly CoroQueue<AssetRequest> _loadRequests = new();
    readonly CancellationTokenSource _disposed = new();
    Runtime _runtime = null!;
    IGameLogger _logger = null!;
    int _loading;

    public void Initialise(IGameLogger logger, Runtime runtime)
    {
        (_logger, _runtime) = (logger, runtime);
        runtime.MainThread.Post(() => ProcessQueue().RunOn());
    }

    /// <summary>The object as soon as it is there, and each one that replaces it. Until then the default value, if there is one.</summary>
    public IObservable<T> LoadAsset(string assetId, T? defaultValue = null) => Observable.Create<T>(observer =>
    {
        if (!_assetRequests.TryGetValue(assetId, out var request))
            _assetRequests.Add(assetId, request = new AssetRequest(this, assetId));
        return request.LoadAsset(observer, defaultValue);
    });

    /// <summary>Whether the object is there, so that <see cref="LoadAsset"/> yields it at once.</summary>
    public bool Has(string assetId) => _assetRequests.GetValueOrDefault(assetId)?.IsLoaded == true;

    public void Dispose() => _disposed.Cancel();

    IObservable<CachedFileInfo> ResolveAssetPath(string assetId) => resolveAssetPathAction(assetId);

    void Unload(T asset) => unloadAction?.Invoke(asset);

    async Task ProcessQueue()
    {
        try
        {
            while (true)
            {
                await _loadRequests.Wait(_runtime.Frames, _disposed.Token);
                if (_loading >= maxLoadOperations)
                    await _runtime.Frames.Until(() => _loading < maxLoadOperations, _disposed.Token);
                // Many are scrolled past before it is their turn.
                if (_loadRequests.Pop() is { IsWanted: true } request)
                    Load(request).RunOn();
            }
        }
        catch (OperationCanceledException)
        {
            // The game ends.
        }
    }

    async Task Load(AssetRequest request)
    {
        var (file, number) = request.Begin();
        _loading++;
        try
        {
            if (await loadAction(file, request.AssetId) is { } asset)
                request.AssetLoaded(asset, number);
            else
                request.Fail();
        }
        catch (Exception e)
        {
            request.Fail();
            _logger.Error(e.Message);
        }
        finally
        {
            _loading--;
        }
    }

    /// <summary>One file, from its first user to its last.</summary>
    sealed class AssetRequest(AssetLoadRequestContainer<T> parent, string assetId)
    {
        readonly BehaviorSubject<T?> _asset = new(null);
        IDisposable? _path;
        CachedFileInfo? _next, _current;
        int _refCount, _begun, _loaded;

        public string AssetId => assetId;

        public bool IsWanted => _refCount > 0;

        public bool IsLoaded => _asset.Value != null;

        public IDisposable LoadAsset(IObserver<T> observer, T? defaultValue)
        {
            if (_refCount++ == 0)
                _path = parent.ResolveAssetPath(assetId).Subscribe(PathChanged);
            return new CompositeDisposable(
                _asset.Select(asset => asset ?? defaultValue).Where(asset => asset != null).Subscribe(observer!),
                Disposable.Create(() => Release().RunOn()));
        }

        public (CachedFileInfo File, int Number) Begin()
        {
            _current = _next!;
            _next = null;
            return (_current, ++_begun);
        }

        public void AssetLoaded(T asset, int number)
        {
            // Several versions can be in the making at once, and the newest needn't be the last to be ready.
            if (!IsWanted || number < _loaded)
            {
                parent.Unload(asset);
                return;
            }
            _loaded = number;
            var old = _asset.Value;
            _asset.OnNext(asset);
            if (old != null)
                Unload(old).RunOn();
        }

        /// <summary>The same file is another attempt when it is announced again.</summary>
        public void Fail() => _current = null;

        void PathChanged(CachedFileInfo file)
        {
            if (string.IsNullOrEmpty(file.FilePath) || (file == _current && !string.IsNullOrEmpty(file.Etag)))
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
            parent._assetRequests.Remove(assetId);
            if (_asset.Value is { } asset)
                parent.Unload(asset);
        }

        async Task Unload(T old)
        {
            // By then everybody shows the new one.
            await parent._runtime.Frames.Next();
            parent.Unload(old);
        }
    }
}

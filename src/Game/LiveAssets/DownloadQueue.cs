namespace Fieldmark.Game.LiveAssets;

/// <summary>
/// Files to download, filled by the game and emptied beside it. What somebody still waits for comes first, and of that what was asked
/// for last, since that is what the player looks at now.
/// </summary>
sealed class DownloadQueue
{
    readonly Lock _lock = new();
    readonly SemaphoreSlim _added = new(0);
    readonly List<(DownloadAsset Asset, long Frame)> _waiting = [];
    readonly HashSet<string> _taken = [];
    readonly Dictionary<string, int> _interest = [];

    /// <summary>Counts one more who waits for a file, whatever its form.</summary>
    public void AddInterest(string trimmedName)
    {
        lock (_lock)
            _interest[trimmedName] = _interest.GetValueOrDefault(trimmedName) + 1;
    }

    public void RemoveInterest(string trimmedName)
    {
        lock (_lock)
            if (--_interest[trimmedName] == 0)
                _interest.Remove(trimmedName);
    }

    /// <summary>A file that waits already moves up; one that is on its way is left alone.</summary>
    public void Add(DownloadAsset asset, long frame)
    {
        lock (_lock)
        {
            if (_taken.Contains(asset.Filename))
                return;
            var isNew = _waiting.RemoveAll(item => item.Asset.Filename == asset.Filename) == 0;
            _waiting.Add((asset, frame));
            if (isNew)
                _added.Release();
        }
    }

    /// <summary>Takes the next file as soon as there is one. It counts as being on its way until it is forgotten.</summary>
    public async Task<DownloadAsset> Take(CancellationToken cancellation)
    {
        while (true)
        {
            await _added.WaitAsync(cancellation);
            lock (_lock)
            {
                if (_waiting.Count == 0)
                    continue;
                var next = _waiting.MaxBy(item => (_interest.ContainsKey(AssetVariants.Trim(item.Asset.Filename)), item.Frame));
                _waiting.Remove(next);
                _taken.Add(next.Asset.Filename);
                return next.Asset;
            }
        }
    }

    public void Forget(DownloadAsset asset)
    {
        lock (_lock)
            _taken.Remove(asset.Filename);
    }

    public void Clear()
    {
        lock (_lock)
            _waiting.Clear();
    }
}

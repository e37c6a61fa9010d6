namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Files to download, filled by the game and emptied beside it, first come first served. What nobody waits for any more, because the
/// player has scrolled on, comes last.
/// </summary>
sealed class DownloadQueue
{
    readonly Lock _lock = new();
    readonly SemaphoreSlim _added = new(0);
    readonly List<DownloadAsset> _waiting = [];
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

    /// <summary>Does nothing for a file that waits or is on its way already.</summary>
    public void Add(DownloadAsset asset)
    {
        lock (_lock)
        {
            if (_taken.Contains(asset.Filename) || _waiting.Exists(item => item.Filename == asset.Filename))
                return;
            _waiting.Add(asset);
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
                var next = _waiting.Find(item => _interest.ContainsKey(AssetVariants.Trim(item.Filename))) ?? _waiting[0];
                _waiting.Remove(next);
                _taken.Add(next.Filename);
                return next;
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

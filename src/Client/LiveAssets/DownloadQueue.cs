namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// The files that wait for the line. It takes them beside the game, one by one: a fast line doesn't lie idle until the next frame, and on
/// a slow one whatever the player has scrolled past can still be given up.
/// </summary>
sealed class DownloadQueue
{
    readonly Lock _lock = new();
    readonly OrderedDictionary<string, DownloadAsset> _waiting = [];

    /// <summary>What the line has taken, until the game knows how that has ended.</summary>
    readonly HashSet<string> _taken = [];

    /// <summary>May be given more often than there are files, since some are given up.</summary>
    readonly SemaphoreSlim _added = new(0);

    /// <summary>Does nothing for a file that waits or has been taken.</summary>
    public void Add(DownloadAsset asset)
    {
        lock (_lock)
        {
            if (!_taken.Contains(asset.Filename) && _waiting.TryAdd(asset.Filename, asset))
                _added.Release();
        }
    }

    public void GiveUp(string filename)
    {
        lock (_lock)
            _waiting.Remove(filename);
    }

    public void GiveUpAll()
    {
        lock (_lock)
            _waiting.Clear();
    }

    /// <summary>The one that has waited longest, as soon as there is one.</summary>
    public async Task<DownloadAsset> Take(CancellationToken cancellation)
    {
        while (true)
        {
            await _added.WaitAsync(cancellation).ConfigureAwait(false);
            lock (_lock)
            {
                if (_waiting.Count == 0)
                    continue;
                var next = _waiting.GetAt(0).Value;
                _waiting.RemoveAt(0);
                _taken.Add(next.Filename);
                return next;
            }
        }
    }

    /// <summary>The file may be added again.</summary>
    public void End(string filename)
    {
        lock (_lock)
            _taken.Remove(filename);
    }
}

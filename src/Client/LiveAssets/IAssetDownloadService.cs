using System.Reactive;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Keeps the live files on this device in step with the server.</summary>
public interface IAssetDownloadService
{
    /// <summary>Hands over the caches, in the order in which files are looked for. The first that can be modified takes the downloads.</summary>
    void Initialise(IReadOnlyList<IAssetCache> assetCaches);

    /// <summary>
    /// Asks the server for its list and downloads what is required. Yields once and completes when all of that is here. Fails when there
    /// is no list, unless everything is here from last time.
    /// </summary>
    IObservable<Unit> CheckForRequiredUpdates();

    /// <summary>
    /// Where the file lies, now and after every change that may concern it; an empty answer while it is not here. Asking for it downloads
    /// it.
    /// </summary>
    IObservable<CachedFileInfo> GetCachedFileInfo(string filename);

    /// <summary>The tag of the version that is here or can be had, if there is one. Asking for it downloads nothing.</summary>
    string? GetETag(string filename);

    /// <summary>Downloads a file that the server has and this device lacks. Does nothing for any other, or for one that is queued.</summary>
    void QueueDownload(string filename);

    /// <summary>How much of what is required has arrived, from 0 to 1.</summary>
    float Progress { get; }

    /// <summary>Downloads a file again that the disk has damaged.</summary>
    void Replace(CachedFileInfo damaged);
}

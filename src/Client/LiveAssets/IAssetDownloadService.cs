using System.Reactive;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Keeps the live files on this device in step with the server.</summary>
public interface IAssetDownloadService
{
    /// <summary>
    /// Asks the server for its list and downloads what is required. Yields once and completes when all of that is here. Fails when there
    /// is no list, unless everything is here from last time.
    /// </summary>
    IObservable<Unit> CheckForRequiredUpdates();

    /// <summary>How much of what is required has arrived, from 0 to 1.</summary>
    float Progress { get; }

    /// <summary>
    /// Where the file lies, now and after every change that may concern it; null while it is not here. Asking for it downloads it.
    /// </summary>
    IObservable<CachedFileInfo?> GetCachedFileInfo(string filename);

    /// <summary>Downloads a file again that the disk has damaged.</summary>
    void Replace(CachedFileInfo damaged);
}

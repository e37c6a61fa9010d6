namespace Fieldmark.Client.LiveAssets;

/// <summary>A folder of live files, and the list of what is in it.</summary>
public interface IAssetCache
{
    /// <summary>Reads the list. Until then the cache holds nothing.</summary>
    void Initialise();

    /// <summary>Where a file of this name lies, whether it is there or not.</summary>
    string GetFilepath(string filename);

    /// <summary>Fails for a file that isn't listed.</summary>
    CachedFileInfo GetFileInfo(string filename);

    /// <summary>Whether it takes downloads. Only such a cache has the last three operations.</summary>
    bool IsModifiable();

    /// <summary>Whether its files stand before those of the server, whatever their version.</summary>
    bool IsOverride();

    /// <summary>
    /// Takes the content of a file from any thread, to the disk or for this run only; <see cref="RegisterFileDownloaded"/> makes it count.
    /// </summary>
    DownloadHandler GetDownloadHandler(string filename, bool inMemory = false);

    /// <summary>Removes every file that is not on this list in exactly the version that is here. Answers whether there was one.</summary>
    bool ClearOldFiles(IReadOnlyDictionary<string, AssetEntry> fileList);

    /// <summary>Whether it holds the file, in this version if one is named.</summary>
    bool FileExists(string filename, string? etag);

    /// <summary>Lists a file that has been downloaded. Answers false for one that is listed already, and changes nothing then.</summary>
    bool RegisterFileDownloaded(string filename, string? etag);
}

namespace Fieldmark.Client.LiveAssets;

/// <summary>What all folders of live files have in common. Those that came with the game, or with a developer, only hand out files.</summary>
public abstract class AssetCache(string folder) : IAssetCache
{
    public const string ManifestFileName = "Manifest.json";

    protected string Folder { get; } = Path.GetFullPath(folder);

    protected abstract FileManifest Manifest { get; }

    public abstract void Initialise();

    public string GetFilepath(string filename) => Path.Join(Folder, filename);

    public virtual CachedFileInfo GetFileInfo(string filename)
    {
        var entry = Manifest.FileEntries[filename];
        return new CachedFileInfo(GetFilepath(filename), entry.Etag, entry.Sum);
    }

    public virtual bool IsModifiable() => false;

    public virtual bool IsOverride() => false;

    public virtual bool FileExists(string filename, string? etag) =>
        Manifest.FileEntries.TryGetValue(filename, out var entry) && (etag == null || entry.Etag == etag);

    public virtual DownloadHandler GetDownloadHandler(string filename, bool inMemory = false) => throw new NotImplementedException();

    public virtual bool ClearOldFiles(IReadOnlyDictionary<string, AssetEntry> fileList) => throw new NotImplementedException();

    public virtual bool RegisterFileDownloaded(string filename, string? etag) => throw new NotImplementedException();

    /// <summary>All files below the folder, by the names that they have on a list.</summary>
    protected Dictionary<string, FileInfo> FindFiles() => new DirectoryInfo(Folder)
        .EnumerateFiles("*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint })
        .ToDictionary(file => Path.GetRelativePath(Folder, file.FullName).Replace(Path.DirectorySeparatorChar, '/'));
}

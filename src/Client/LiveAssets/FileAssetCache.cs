using System.Collections.Concurrent;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Keeps what was downloaded. The list of it is the truth: a file that is not on it, or not as it was when it was put there, is
/// removed at the next start.
/// </summary>
public sealed class FileAssetCache(PersistentStore store) : AssetCache(Path.Join(store.InternalStorage, FolderName)), IDisposable
{
    const string FolderName = "LiveUpdates";

    readonly DeviceRecord<FileManifest> _manifest = new(Path.Join(FolderName, ManifestFileName), static () => new());

    /// <summary>Of the files that have been downloaded and are not listed yet.</summary>
    readonly ConcurrentDictionary<string, string> _sums = new();

    /// <summary>What could not be written. It is as good as a file for as long as the game runs.</summary>
    readonly ConcurrentDictionary<string, CachedFileInfo> _inMemory = new();

    IGameLogger _logger = null!;

    protected override FileManifest Manifest => _manifest.Value;

    void Initialise(IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _logger = logger;
        _manifest.Attach(store, fileIo, logger, runtime);
    }

    public override void Initialise()
    {
        _manifest.Load();
        try
        {
            Directory.CreateDirectory(Folder);
            ValidateCache();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _logger.Error($"The folder of the live files can't be used: {e.Message}");
            Manifest.FileEntries.Clear();
        }
    }

    public void Dispose() => _manifest.Dispose();

    /// <summary>Names come from the server. One that leads out of the folder, or to the list itself, is none.</summary>
    public static bool Accepts(string filename)
    {
        if (filename.Length is 0 or > 200 || filename.AsSpan().ContainsAny("\\:*?\"<>|") || filename.Any(char.IsControl))
            return false;
        // Some systems take a name with a dot or a blank at its end for the one without.
        return filename.Split('/').All(part => part.Length > 0 && !part.EndsWith('.') && !part.EndsWith(' '))
            && !filename.Equals(ManifestFileName, StringComparison.OrdinalIgnoreCase);
    }

    public override bool IsModifiable() => true;

    public override bool FileExists(string filename, string? etag) => base.FileExists(filename, etag)
        || (_inMemory.TryGetValue(filename, out var file) && file.FilePath != null && (etag == null || file.Etag == etag));

    public override CachedFileInfo GetFileInfo(string filename) =>
        Manifest.FileEntries.ContainsKey(filename) ? base.GetFileInfo(filename) : _inMemory[filename];

    public override DownloadHandler GetDownloadHandler(string filename, bool inMemory = false) => Accepts(filename)
        // A folder that was moved away while the game runs is not made anew: it may come back.
        ? new DownloadHandler(inMemory || !Directory.Exists(store.InternalStorage) ? null : GetFilepath(filename), (sum, content) =>
        {
            _sums[filename] = sum;
            if (content != null)
                _inMemory[filename] = new() { Content = content };
        })
        : throw new InvalidDataException($"\"{filename}\" is no name for a live file.");

    public override bool ClearOldFiles(IReadOnlyDictionary<string, AssetEntry> fileList)
    {
        var old = Manifest.FileEntries.Where(file => !fileList.TryGetValue(file.Key, out var entry) || entry.ETag != file.Value.Etag)
            .Select(file => file.Key).ToArray();
        foreach (var filename in old)
        {
            Manifest.FileEntries.Remove(filename);
            Delete(GetFilepath(filename));
        }
        if (old.Length > 0)
            _manifest.Change(Manifest);
        foreach (var (filename, file) in _inMemory)
            if (!fileList.TryGetValue(filename, out var entry) || entry.ETag != file.Etag)
                _inMemory.TryRemove(filename, out _);
        return old.Length > 0;
    }

    public override bool RegisterFileDownloaded(string filename, string? etag)
    {
        if (Manifest.FileEntries.ContainsKey(filename))
            return false;
        _sums.TryRemove(filename, out var sum);
        if (_inMemory.TryGetValue(filename, out var unsaved) && unsaved.FilePath == null)
        {
            _inMemory[filename] = unsaved with { FilePath = GetFilepath(filename), Etag = etag, Sum = sum };
            return true;
        }
        var file = new FileInfo(GetFilepath(filename));
        Manifest.FileEntries.Add(filename, new FileManifestEntry(etag, file.Length, file.LastWriteTime, sum));
        _manifest.Change(Manifest);
        return true;
    }

    void ValidateCache()
    {
        // The list may have been tampered with as well, so only what is found in the folder is ever touched.
        var listed = Manifest.FileEntries.ToArray();
        Manifest.FileEntries.Clear();
        var found = FindFiles();
        found.Remove(ManifestFileName);
        foreach (var (filename, entry) in listed)
            if (entry != null && found.TryGetValue(filename, out var file) && file.Length == entry.Size
                && file.LastWriteTimeUtc == entry.DateModified)
            {
                Manifest.FileEntries[filename] = entry;
                found.Remove(filename);
            }
        foreach (var file in found.Values)
            Delete(file.FullName);
    }

    void Delete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Somebody may be reading it. It is off the list, so the next start removes it.
            _logger.Warning($"An old live file stays for now: {e.Message}");
        }
    }
}

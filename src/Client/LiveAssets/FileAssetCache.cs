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
    IGameLogger _logger = null!;

    protected override FileManifest Manifest => _manifest.Value;

    void Initialise(IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _logger = logger;
        _manifest.Attach(store, fileIo, logger, runtime);
        _manifest.Load();
        try
        {
            Directory.CreateDirectory(Folder);
            Tidy();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _logger.Error($"The folder of the live files can't be used: {e.Message}");
            Manifest.FileEntries.Clear();
        }
    }

    public void Dispose() => _manifest.Dispose();

    /// <summary>What the server called required when it was last heard of; null if it never was.</summary>
    public IReadOnlyList<string>? Required
    {
        get => Manifest.Required;
        set
        {
            if (Manifest.Required != null && value != null && value.SequenceEqual(Manifest.Required))
                return;
            Manifest.Required = value?.ToArray();
            _manifest.Change(Manifest);
        }
    }

    /// <summary>Names come from the server. One that leads out of the folder, or to the list itself, is none.</summary>
    public static bool Accepts(string filename)
    {
        if (filename.Length is 0 or > 200 || filename.AsSpan().ContainsAny("\\:*?\"<>|") || filename.Any(char.IsControl))
            return false;
        // Some systems take a name with a dot or a blank at its end for the one without.
        return filename.Split('/').All(part => part.Length > 0 && !part.EndsWith('.') && !part.EndsWith(' '))
            && !filename.Equals(ManifestFileName, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Writes a file from any thread and answers its checksum; <see cref="Register"/> makes it count. The old one stays in place until the
    /// new one is whole.
    /// </summary>
    public async Task<string> Write(string filename, Func<Stream, Task> write)
    {
        if (!Accepts(filename))
            throw new InvalidDataException($"\"{filename}\" is no name for a live file.");
        var path = GetFilepath(filename);
        var half = path + ".half";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        try
        {
            string sum;
            await using (var file = File.Create(half))
            {
                await write(file).ConfigureAwait(false);
                file.Position = 0;
                sum = CachedFileInfo.SumOf(file);
            }
            File.Move(half, path, overwrite: true);
            return sum;
        }
        catch
        {
            Delete(half);
            throw;
        }
    }

    public void Register(string filename, string? etag, string sum)
    {
        var file = new FileInfo(GetFilepath(filename));
        Manifest.FileEntries[filename] = new FileManifestEntry(etag, file.Length, file.LastWriteTimeUtc, sum);
        _manifest.Change(Manifest);
    }

    /// <summary>Removes a file that is damaged, and answers what it was, unless another has taken its place by now.</summary>
    internal DownloadAsset? Discard(CachedFileInfo damaged)
    {
        var filename = Path.GetRelativePath(Folder, damaged.FilePath).Replace(Path.DirectorySeparatorChar, '/');
        if (!TryFind(filename, null, out var current) || current != damaged || !Manifest.FileEntries.Remove(filename, out var entry))
            return null;
        Delete(damaged.FilePath);
        _manifest.Change(Manifest);
        return new DownloadAsset(filename, entry.Etag, (int)entry.Size);
    }

    /// <summary>Removes everything that is not wanted in exactly the version that is here.</summary>
    public void ClearOldFiles(IReadOnlyDictionary<string, AssetEntry> wanted)
    {
        var old = Manifest.FileEntries.Where(file => !wanted.TryGetValue(file.Key, out var entry) || entry.ETag != file.Value.Etag)
            .Select(file => file.Key).ToArray();
        foreach (var filename in old)
        {
            Manifest.FileEntries.Remove(filename);
            Delete(GetFilepath(filename));
        }
        if (old.Length > 0)
            _manifest.Change(Manifest);
    }

    void Tidy()
    {
        // The list may have been tampered with as well, so only what is found in the folder is ever touched.
        var listed = Manifest.FileEntries.ToArray();
        Manifest.FileEntries.Clear();
        var found = new DirectoryInfo(Folder)
            .EnumerateFiles("*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint })
            .ToDictionary(file => Path.GetRelativePath(Folder, file.FullName).Replace(Path.DirectorySeparatorChar, '/'));
        found.Remove(ManifestFileName);
        foreach (var (filename, entry) in listed)
            if (entry is { Sum: not null } && found.TryGetValue(filename, out var file) && file.Length == entry.Size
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

namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Takes a download. It lies beside its place until it is whole, so that the old file stays for as long, and half a file is never left.
/// </summary>
public sealed class DownloadHandler : IDisposable
{
    readonly string? _path;
    readonly string _half = "";
    readonly Action<string, byte[]?> _completed;

    /// <param name="path">Where it belongs; none for what stays in memory.</param>
    /// <param name="completed">Hears the checksum, on the thread that completes the file, and its content if that has no path.</param>
    public DownloadHandler(string? path, Action<string, byte[]?> completed)
    {
        (_path, _completed) = (path, completed);
        if (path == null)
        {
            Body = new MemoryStream();
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Whole blocks come in, and a buffer would tell of a full disk only at the end.
        const int NoBuffer = 0;
        _half = path + ".half";
        try
        {
            Body = File.Create(_half, NoBuffer);
        }
        catch (IOException) when (File.Exists(_half))
        {
            // Another game on the same folder is fetching it too.
            _half = $"{path}.{Guid.NewGuid():N}.half";
            Body = File.Create(_half, NoBuffer);
        }
    }

    public Stream Body { get; }

    public void Complete()
    {
        Body.Position = 0;
        var sum = CachedFileInfo.SumOf(Body);
        Body.Dispose();
        if (_path != null)
            File.Move(_half, _path, overwrite: true);
        _completed(sum, (Body as MemoryStream)?.ToArray());
    }

    /// <summary>Removes what has not been completed.</summary>
    public void Dispose()
    {
        Body.Dispose();
        if (_path != null)
            File.Delete(_half);
    }
}

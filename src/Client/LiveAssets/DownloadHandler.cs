namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// Takes a download. It lies beside its place until it is whole, so that the old file stays for as long, and half a file is never left.
/// </summary>
public sealed class DownloadHandler : IDisposable
{
    readonly string _path;
    readonly Action<string> _completed;
    readonly FileStream _half;

    /// <param name="completed">Hears the checksum, on the thread that completes the file.</param>
    public DownloadHandler(string path, Action<string> completed)
    {
        (_path, _completed) = (path, completed);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Whole blocks come in, and a buffer would tell of a full disk only at the end.
        _half = File.Create(path + ".half", bufferSize: 0);
    }

    public Stream Body => _half;

    public void Complete()
    {
        _half.Position = 0;
        var sum = CachedFileInfo.SumOf(_half);
        _half.Dispose();
        File.Move(_half.Name, _path, overwrite: true);
        _completed(sum);
    }

    /// <summary>Removes what has not been completed.</summary>
    public void Dispose()
    {
        _half.Dispose();
        File.Delete(_half.Name);
    }
}

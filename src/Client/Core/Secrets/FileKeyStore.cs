using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>Keeps the key in a file that only this user may read, for machines that offer nothing better.</summary>
public sealed class FileKeyStore(PersistentStore store) : IKeyStore
{
    readonly string _file = Path.Join(store.InternalStorage, "key");

    public string Name => "file";

    public byte[]? Read() => File.Exists(_file) ? File.ReadAllBytes(_file) : null;

    public void Write(byte[] key)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var beside = _file + ".new";
        File.Delete(beside);
        using (var file = new FileStream(beside, options))
        {
            file.Write(key);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, _file, overwrite: true);
    }
}

using System.Security.Cryptography;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>
/// Keeps the key in a file that only this user may read, for machines that offer nothing better. A second file holds it with its
/// checksum, so that it is known which of the two is right.
/// </summary>
public sealed class FileKeyStore : IKeyStore
{
    const string FirstName = "file";

    readonly string _folder, _file;

    public FileKeyStore(PersistentStore store) : this(store.InternalStorage, "") { }

    FileKeyStore(string folder, string suffix) => (_folder, _file, Name) = (folder, Path.Join(folder, "key" + suffix), FirstName + suffix);

    public string Name { get; }

    public string Lock => _file + ".lock";

    /// <summary>This store and those after it. A key that has gone may be put back, so a new one gets a file of its own.</summary>
    public IEnumerable<FileKeyStore> WithSuccessors() =>
        Enumerable.Range(2, 98).Select(number => new FileKeyStore(_folder, $"-{number}")).Prepend(this);

    string Backup => _file + ".backup";

    public byte[]? Read()
    {
        var (key, copy) = (ContentOf(_file), ContentOf(Backup));
        if (copy.Length > IKeyStore.KeySize && copy.SequenceEqual(WithChecksum(copy[..IKeyStore.KeySize])))
            return Mend(_file, key, copy[..IKeyStore.KeySize]);
        if (key.Length != IKeyStore.KeySize)
            return null;
        Mend(Backup, copy, WithChecksum(key));
        return key;
    }

    public void Write(byte[] key)
    {
        WholeFile.Write(Backup, WithChecksum(key));
        WholeFile.Write(_file, key);
    }

    static byte[] ContentOf(string file) => File.Exists(file) && !DamagedFile.IsUnreadable(file) ? File.ReadAllBytes(file) : [];

    static byte[] WithChecksum(byte[] key) => [.. key, .. SHA256.HashData(key)];

    static byte[] Mend(string file, byte[] present, byte[] right)
    {
        try
        {
            if (!present.SequenceEqual(right))
                WholeFile.Write(file, right);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // One good file is enough to go on with; the next start tries again.
        }
        return right;
    }
}

/*
 * Keeps the key in a single file, encrypted with the Windows data protection API under the current
 * user's account.
 */
using System.Runtime.Versioning;
using System.Security.Cryptography;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>Keeps the key in a file that Windows encrypts for this user.</summary>
[SupportedOSPlatform("windows")]
public sealed class WindowsKeyStore(PersistentStore store) : IKeyStore
{
    readonly string _file = Path.Join(store.InternalStorage, "key.protected");

    public string Name => "windows";

    public string Lock => _file + ".lock";

    /// <summary>
    /// Null means only that the file is missing; contents that can't be decrypted throw instead, so
    /// they aren't mistaken for an absent key.
    /// </summary>
    public byte[]? Read() =>
        File.Exists(_file) ? ProtectedData.Unprotect(File.ReadAllBytes(_file), null, DataProtectionScope.CurrentUser) : null;

    public void Write(byte[] key) => WholeFile.Write(_file, ProtectedData.Protect(key, null, DataProtectionScope.CurrentUser));
}

/*
 * Stores the key as a generic password entry in the macOS keychain, found by the fixed pair of
 * Service and Account. Reading and writing call the Security framework, which answers with a
 * status number. Check turns any status but 0 into an exception, so a failure isn't taken for a
 * missing key.
 */
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Engine.Platform;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>Keeps the key in the user's keychain on macOS.</summary>
[SupportedOSPlatform("macos")]
public sealed partial class KeychainKeyStore : IKeyStore
{
    const string Security = "/System/Library/Frameworks/Security.framework/Security";
    const int NotFound = -25300;

    static readonly byte[] Service = Encoding.UTF8.GetBytes("Fieldmark"), Account = Encoding.UTF8.GetBytes("saved data");

    public string Name => "keychain";

    public string Lock => Path.Join(Folders.Default.Data, "keychain.lock");

    public byte[]? Read()
    {
        var status = SecKeychainFindGenericPassword(
            0, (uint)Service.Length, Service, (uint)Account.Length, Account, out var length, out var data, 0);
        // Tested before Check, because SecretProtection, when preparing a key, answers null by
        // writing a new one but an exception by turning to the file store.
        if (status == NotFound)
            return null;
        Check(status);
        try
        {
            var key = new byte[length];
            Marshal.Copy(data, key, 0, key.Length);
            return key;
        }
        finally
        {
            // The framework allocated this buffer, so it is released here even when the copying
            // throws.
            SecKeychainItemFreeContent(0, data);
        }
    }

    /// <summary>
    /// This adds and doesn't replace: if an entry with this service and account exists, the call
    /// fails and Check throws.
    /// </summary>
    public void Write(byte[] key) =>
        Check(SecKeychainAddGenericPassword(0, (uint)Service.Length, Service, (uint)Account.Length, Account, (uint)key.Length, key, 0));

    static void Check(int status)
    {
        if (status != 0)
            throw new CryptographicException($"The keychain answered {status}.");
    }

    [LibraryImport(Security)]
    private static partial int SecKeychainFindGenericPassword(
        nint keychain, uint serviceLength, byte[] service, uint accountLength, byte[] account, out uint length, out nint data, nint item);

    [LibraryImport(Security)]
    private static partial int SecKeychainAddGenericPassword(
        nint keychain, uint serviceLength, byte[] service, uint accountLength, byte[] account, uint length, byte[] data, nint item);

    [LibraryImport(Security)]
    private static partial int SecKeychainItemFreeContent(nint attributes, nint data);
}

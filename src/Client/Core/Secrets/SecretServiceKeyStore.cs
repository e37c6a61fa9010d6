using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using System.Security.Cryptography;
using Fieldmark.Engine.Platform;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>Keeps the key with the secret service of a Linux desktop, which the user's login unlocks.</summary>
[SupportedOSPlatform("linux")]
public sealed partial class SecretServiceKeyStore : IKeyStore
{
    const string Secret = "libsecret-1.so.0", Glib = "libglib-2.0.so.0";

    /// <summary>How the library is told by what an entry is found: a name, flags, and up to 32 attributes with their types.</summary>
    [StructLayout(LayoutKind.Sequential)]
    unsafe struct Schema
    {
        public nint Name;
        public int Flags;
        public nint Attribute;
        public int AttributeType;
        fixed long _rest[31 * 2 + 8];
    }

    public string Name => "secret-service";

    /// <summary>A session has one keyring, also for games whose files lie in several places, and a folder of its user's alone.</summary>
    public string Lock => Path.Join(SessionFolder() ?? Folders.Default.Data, "fieldmark-keyring.lock");

    /// <summary>None where it is one that everybody can write to, as in some containers.</summary>
    static string? SessionFolder() =>
        Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") is { Length: > 0 } folder && Directory.Exists(folder)
        && !File.GetUnixFileMode(folder).HasFlag(UnixFileMode.OtherWrite) ? folder : null;

    public byte[]? Read() => Call((ref schema, attributes) =>
    {
        var found = secret_password_lookupv_sync(ref schema, attributes, 0, out var error);
        Check(error);
        if (found == 0)
            return null;
        var text = Marshal.PtrToStringUTF8(found)!;
        secret_password_free(found);
        return Convert.FromBase64String(text);
    });

    public void Write(byte[] key) => Call((ref schema, attributes) =>
    {
        secret_password_storev_sync(ref schema, attributes, null, "Fieldmark: saved data", Convert.ToBase64String(key), 0, out var error);
        Check(error);
        return null;
    });

    delegate byte[]? Work(ref Schema schema, nint attributes);

    static byte[]? Call(Work work)
    {
        var library = NativeLibrary.Load(Glib);
        nint name = Marshal.StringToCoTaskMemUTF8("game.fieldmark"), key = Marshal.StringToCoTaskMemUTF8("use"),
            value = Marshal.StringToCoTaskMemUTF8("saved data");
        var attributes = g_hash_table_new(NativeLibrary.GetExport(library, "g_str_hash"), NativeLibrary.GetExport(library, "g_str_equal"));
        try
        {
            g_hash_table_insert(attributes, key, value);
            var schema = new Schema { Name = name, Attribute = key };
            return work(ref schema, attributes);
        }
        finally
        {
            g_hash_table_unref(attributes);
            foreach (var text in (ReadOnlySpan<nint>)[name, key, value])
                Marshal.FreeCoTaskMem(text);
        }
    }

    static void Check(nint error)
    {
        if (error == 0)
            return;
        // An error is a domain and a code, four bytes each, and then its text.
        var text = Marshal.PtrToStringUTF8(Marshal.ReadIntPtr(error, 8));
        g_error_free(error);
        throw new CryptographicException($"The secret service answered: {text}");
    }

    [LibraryImport(Secret)]
    private static partial nint secret_password_lookupv_sync(ref Schema schema, nint attributes, nint cancellable, out nint error);

    [LibraryImport(Secret, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int secret_password_storev_sync(
        ref Schema schema, nint attributes, string? collection, string label, string password, nint cancellable, out nint error);

    [LibraryImport(Secret)]
    private static partial void secret_password_free(nint password);

    [LibraryImport(Glib)]
    private static partial nint g_hash_table_new(nint hash, nint equal);

    [LibraryImport(Glib)]
    private static partial int g_hash_table_insert(nint table, nint key, nint value);

    [LibraryImport(Glib)]
    private static partial void g_hash_table_unref(nint table);

    [LibraryImport(Glib)]
    private static partial void g_error_free(nint error);
}

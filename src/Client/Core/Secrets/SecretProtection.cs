using System.Security.Cryptography;
using System.Text;
using Fieldmark.Engine;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>
/// Encrypts what must not lie readable in a file, with a key that the machine keeps for this user; where it keeps none, the key is in
/// a file of its own. An encrypted text names the place of its key, so it can be read for as long as that place can.
/// </summary>
public sealed class SecretProtection(IKeyStore machine, FileKeyStore file, IGameLogger logger)
{
    const string Mark = "protected:";
    const int NonceSize = 12, TagSize = 16;

    readonly Dictionary<string, byte[]> _keys = [];
    readonly Lock _lock = new();
    IKeyStore? _store;

    public static bool IsProtected(string text) => text.StartsWith(Mark, StringComparison.Ordinal);

    /// <summary>
    /// Leaves alone what is encrypted already, since its key may be out of reach. The first call may wait for the machine, which may ask
    /// the user for a password: call it beside the game.
    /// </summary>
    public string Protect(string secret)
    {
        if (IsProtected(secret))
            return secret;
        var (name, key) = KeyForWriting();
        var clear = Encoding.UTF8.GetBytes(secret);
        var all = new byte[NonceSize + clear.Length + TagSize];
        RandomNumberGenerator.Fill(all.AsSpan(0, NonceSize));
        using var aes = new AesGcm(key, TagSize);
        aes.Encrypt(all.AsSpan(0, NonceSize), clear, all.AsSpan(NonceSize, clear.Length), all.AsSpan(NonceSize + clear.Length));
        return $"{Mark}{name}:{Convert.ToBase64String(all)}";
    }

    /// <summary>The secret; a text that was never protected is one already. Fails when its key can't be reached now.</summary>
    public string Unprotect(string text)
    {
        if (!IsProtected(text))
            return text;
        var parts = text.Split(':');
        var all = Convert.FromBase64String(parts[^1]);
        var key = KeyFrom(parts[1] == file.Name ? file : machine.Name == parts[1] ? machine : throw new CryptographicException($"This machine has no {parts[1]}."))
            ?? throw new CryptographicException($"The key has gone from {parts[1]}.");
        var clear = new byte[all.Length - NonceSize - TagSize];
        using var aes = new AesGcm(key, TagSize);
        aes.Decrypt(all.AsSpan(0, NonceSize), all.AsSpan(NonceSize, clear.Length), all.AsSpan(NonceSize + clear.Length), clear);
        return Encoding.UTF8.GetString(clear);
    }

    (string Name, byte[] Key) KeyForWriting()
    {
        lock (_lock)
        {
            if (_store == null)
                try
                {
                    CreateKey(machine);
                    _store = machine;
                }
                catch (Exception e) when (machine != file)
                {
                    logger.InfoFormat("The key is kept in a file, since {0} can't keep it: {1}", machine.Name, e.Message);
                    CreateKey(file);
                    _store = file;
                }
            return (_store.Name, _keys[_store.Name]);
        }
    }

    void CreateKey(IKeyStore store)
    {
        // A second game that starts at the same moment must not put another key over this one.
        using var mutex = new Mutex(false, "Fieldmark.Key");
        try
        {
            mutex.WaitOne();
        }
        catch (AbandonedMutexException)
        {
            // The other game was killed. It is ours all the same.
        }
        try
        {
            if (KeyFrom(store) != null)
                return;
            store.Write(RandomNumberGenerator.GetBytes(32));
            // Only a key that can be read back will do.
            _ = KeyFrom(store) ?? throw new CryptographicException($"{store.Name} did not keep the key.");
        }
        finally
        {
            mutex.ReleaseMutex();
        }
    }

    byte[]? KeyFrom(IKeyStore store)
    {
        lock (_lock)
        {
            if (!_keys.TryGetValue(store.Name, out var key) && (key = store.Read()) != null)
                _keys[store.Name] = key;
            return key;
        }
    }
}

using System.Security.Cryptography;
using System.Text;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.Core.Secrets;

/// <summary>
/// Encrypts what must not lie readable in a file, with a key that the machine keeps for this user; where it keeps none, the key is in
/// a file of its own. An encrypted text names the place of its key, so it can be read for as long as that place can.
/// </summary>
public sealed class SecretProtection(IKeyStore machine, FileKeyStore file, IGameLogger logger)
{
    const string Mark = "protected:";
    const int NonceSize = 12, TagSize = 16;

    /// <summary>The other game may wait for its player to unlock the keyring.</summary>
    static readonly TimeSpan LongestPrompt = TimeSpan.FromSeconds(20);

    readonly Dictionary<string, byte[]> _keys = [];
    readonly HashSet<string> _avoided = [];
    readonly Lock _lock = new();
    readonly IKeyStore?[] _stores = new IKeyStore?[2];

    public static bool IsProtected(string text) => text.StartsWith(Mark, StringComparison.Ordinal);

    /// <summary>Whether the key of this encrypted text lies with the machine, which may give it out another time.</summary>
    public bool IsWithMachine(string text) => machine is not FileKeyStore && PlaceOf(text) == machine.Name;

    /// <summary>
    /// Finds or makes the key for new secrets, but never in a place that one of these unreadable texts names: a keyring whose prompt was
    /// dismissed answers as if it were empty, and a new key would replace theirs. It may wait for the user: call it beside the game.
    /// </summary>
    /// <param name="locked">Secrets that can't be opened now.</param>
    /// <param name="staysInFolder">Whether the key is to lie among the game's files, also where the machine would keep it.</param>
    public void PrepareKey(IEnumerable<string> locked, bool staysInFolder)
    {
        lock (_lock)
        {
            _avoided.UnionWith(locked.Select(PlaceOf));
            KeyForWriting(staysInFolder);
        }
    }

    /// <summary>Leaves alone what is encrypted already, since its key may be out of reach.</summary>
    public string Protect(string secret, bool staysInFolder)
    {
        if (IsProtected(secret))
            return secret;
        var (name, key) = KeyForWriting(staysInFolder);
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
        var place = PlaceOf(text);
        var all = Convert.FromBase64String(text[(text.LastIndexOf(':') + 1)..]);
        var store = Stores.FirstOrDefault(store => store.Name == place)
            ?? throw new CryptographicException($"This machine has no {place}.");
        var key = KeyFrom(store) ?? throw new CryptographicException($"The key has gone from {place}.");
        var clear = new byte[all.Length - NonceSize - TagSize];
        using var aes = new AesGcm(key, TagSize);
        aes.Decrypt(all.AsSpan(0, NonceSize), all.AsSpan(NonceSize, clear.Length), all.AsSpan(NonceSize + clear.Length), clear);
        return Encoding.UTF8.GetString(clear);
    }

    IEnumerable<IKeyStore> Stores => file.WithSuccessors().Prepend(machine);

    static string PlaceOf(string text) => text.Split(':')[1];

    (string Name, byte[] Key) KeyForWriting(bool staysInFolder)
    {
        lock (_lock)
        {
            var store = _stores[staysInFolder ? 1 : 0] ??= (staysInFolder ? file.WithSuccessors() : Stores)
                .First(store => !_avoided.Contains(store.Name) && KeepsKey(store));
            return (store.Name, _keys[store.Name]);
        }
    }

    bool KeepsKey(IKeyStore store)
    {
        try
        {
            // A second game that starts at the same moment must not put another key over this one.
            using var turn = MachineLock.Take(store.Lock, LongestPrompt)
                ?? throw new TimeoutException("Another game is still asking for it.");
            if (KeyFrom(store) == null)
                store.Write(RandomNumberGenerator.GetBytes(IKeyStore.KeySize));
            // Only a key that can be read back will do.
            return KeyFrom(store) != null ? true : throw new CryptographicException($"{store.Name} did not keep the key.");
        }
        catch (Exception e) when (store is not FileKeyStore)
        {
            logger.InfoFormat("The key is kept in a file, since {0} can't keep it: {1}", store.Name, e.Message);
            return false;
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

using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Errors;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>
/// "savedata.sav" and a backup with the same content. A secret in them is an account, so none is ever written over: not one that only
/// the backup has whole, not one whose key is out of reach, and not one that another running game has added.
/// </summary>
sealed class SavedDataFiles(string path, string? ownCluster, IFileIo fileIo, SecretProtection secrets, IGameLogger logger)
{
    /// <summary>One file as it was read; its record holds the secrets that could be opened.</summary>
    /// <param name="Record">What the file holds.</param>
    /// <param name="Locked">Secrets that can't be opened now.</param>
    /// <param name="Proven">How many secrets the key has opened, which it does only when every letter is right.</param>
    /// <param name="IsMisplaced">Whether one of them needs the machine's key and should not.</param>
    /// <param name="Failure">Why a secret can't be opened.</param>
    sealed record Content(LocalGameData Record, List<string> Locked, int Proven, bool IsMisplaced, Exception? Failure)
    {
        public int SecretCount => Record.Profiles.Count + Locked.Count;
    }

    /// <summary>What a file says of secrets: null when it says nothing, which no game has ever written.</summary>
    sealed record Named(List<string?>? Profiles, List<string?>? UserIds, string? Cluster, string? ClusterOfOldProfiles);

    const char EndOfCluster = '\n';

    readonly string _backup = BackupOf(path);

    /// <summary>Every secret that this game has held. One of them that it no longer holds was removed on purpose.</summary>
    readonly HashSet<string> _seen = [];

    /// <summary>Secrets that can't be opened now. They are written back as they are.</summary>
    IReadOnlyList<string> _locked = [];

    /// <summary>The cluster of those among them that name none.</summary>
    string? _clusterOfLocked;

    public static string[] In(string folder)
    {
        var path = Path.Join(folder, LocalGameDataService.LocalGameDataFilename);
        return [path, BackupOf(path)];
    }

    public static bool NamesAccount(string file) => NamesOrNone(file)?.UserIds is { Count: > 0 };

    public bool HasLockedSecrets => _locked.Count > 0;

    /// <summary>Whether a secret lies behind the machine's key that need not: without that the folder is of no use elsewhere.</summary>
    public bool HasMisplacedSecrets { get; private set; }

    /// <summary>
    /// The record, if there is one, and what the player has to be told. Fails, and changes nothing, while a file can't be read.
    /// </summary>
    public async Task<(LocalGameData? Record, Exception? News)> Read()
    {
        var (main, damage) = await Read(path);
        var (backup, backupDamage) = await Read(_backup);
        // A letter that has changed within a secret, or in the name of them all, leaves a sound file, which opens less than its backup.
        if (main != null && backup != null && (backup.SecretCount == main.SecretCount
            ? backup.Proven > main.Proven
            : main.SecretCount == 0 && NamedIn(path) == null))
        {
            DamagedFile.SetAside(path, logger);
            damage = main.Failure;
            main = null;
        }
        var content = main ?? backup;
        _locked = content is { Locked.Count: > 0 } ? [.. content.Locked.Union(backup?.Locked ?? [])] : [];
        _clusterOfLocked = _locked.Count > 0 ? content!.Record.ClusterOfOldProfiles ?? content.Record.Cluster : null;
        _seen.UnionWith(content?.Record.Profiles ?? []);
        await Task.Run(() => PrepareKeys(content?.Record ?? new()));
        HasMisplacedSecrets = content?.IsMisplaced == true;

        return (content?.Record, content switch
        {
            null when (damage ?? backupDamage) is { } both =>
                new ClientException("saved_data_lost", "The saved data and its backup were damaged.", both),
            null => null,
            _ when _locked.Any(secrets.IsWithMachine) =>
                new ClientException(
                    // The key to accounts on somebody else's backend never leaves the machine.
                    ownCluster == null ? "saved_account_locked" : "saved_data_locked",
                    "This machine does not give out the key of the saved accounts now.", content.Failure),
            { Locked.Count: > 0, Record.Profiles.Count: 0 } =>
                new ClientException("saved_key_lost", "The key of the saved accounts is damaged or gone.", content.Failure),
            _ when main == null => new ClientException("saved_data_restored", "The saved data was damaged; this is its backup.", damage),
            _ => null,
        });
    }

    /// <summary>Those that stand in the file now and that this game has never held. What can't be opened isn't among them.</summary>
    public async Task<IReadOnlyList<(string? Cluster, string Secret)>> ReadSecretsOfOthers()
    {
        var opened = await Task.Run(() =>
        {
            var secrets = new List<(string? Cluster, string Secret)>();
            var names = NamesOrNone(path);
            foreach (var text in names?.Profiles?.OfType<string>() ?? [])
                try
                {
                    var (cluster, secret) = Unprotect(text);
                    secrets.Add((cluster ?? names!.ClusterOfOldProfiles ?? names.Cluster, secret));
                }
                catch (Exception e)
                {
                    logger.Info($"A secret of another game can't be opened: {e.Message}");
                }
            return secrets;
        });
        return opened.FindAll(other => !_seen.Contains(other.Secret));
    }

    /// <summary>The record at once, with its secrets still locked, for whoever can't wait for those.</summary>
    public LocalGameData? ReadLocked()
    {
        foreach (var file in (string[])[path, _backup])
            try
            {
                if (fileIo.LoadAtOnce<LocalGameData>(file) is { } record)
                    return record;
            }
            catch (Exception)
            {
                // Reading the whole sees to the damage, and tells the player.
            }
        return null;
    }

    public IObservable<Unit> Write(LocalGameData record)
    {
        _seen.UnionWith(record.Profiles);
        var staysInFolder = StaysInFolder(record.Cluster);
        var written = record.WithSecrets(
            [.. record.Profiles.Select(secret => Protect(secret, record.ClusterOf(secret))), .. _locked],
            record.AppleSignInUserToken is { } token ? secrets.Protect(token, staysInFolder) : null);
        written.ClusterOfOldProfiles = _clusterOfLocked;
        var known = _seen.Concat(_locked).ToHashSet();
        return fileIo.SaveShared(written, [path, _backup], json =>
        {
            // Each time that a secret is encrypted it is another text, so these are joined by what they say.
            var others = (NamedIn(path) ?? []).Where(text => !known.Contains(text) && !known.Contains(OpenedOrAsItIs(text)));
            json[nameof(LocalGameData.Profiles)] =
                new JArray(written.Profiles.Concat(others.Select(text => secrets.Protect(text, staysInFolder))));
        });
    }

    /// <summary>The name of the cluster is encrypted with the secret, so that neither is ever read without the other.</summary>
    string Protect(string secret, string? cluster) =>
        secrets.Protect(cluster == null ? secret : cluster + EndOfCluster + secret, StaysInFolder(cluster));

    /// <summary>Secrets of an older game stand alone: they are of the cluster that is saved beside them.</summary>
    (string? Cluster, string Secret) Unprotect(string text) =>
        secrets.Unprotect(text) is var clear && clear.IndexOf(EndOfCluster) is >= 0 and var end
            ? (clear[..end], clear[(end + 1)..])
            : (null, clear);

    /// <summary>A file whose content is damaged is set aside.</summary>
    async Task<(Content? Content, Exception? Damage)> Read(string file)
    {
        try
        {
            var isThere = File.Exists(file);
            if (await fileIo.Load<LocalGameData>(file) is { } record)
                return (await Task.Run(() => Unlock(record)), null);
            return isThere ? throw new InvalidDataException("The file is empty.") : (null, null);
        }
        catch (Exception e) when (e is JsonException or InvalidDataException || DamagedFile.IsUnreadable(file))
        {
            logger.Error($"Local game data load failed: '{e.Message}'");
            DamagedFile.SetAside(file, logger);
            return (null, e);
        }
    }

    /// <summary>Turns the secrets into clear text. That may wait for the machine, so it runs beside the game.</summary>
    Content Unlock(LocalGameData record)
    {
        var (opened, locked) = (new List<string>(), new List<string>());
        var isMisplaced = false;
        Exception? failure = null;
        foreach (var text in record.Profiles.OfType<string>())
            try
            {
                var (cluster, secret) = Unprotect(text);
                opened.Add(secret);
                cluster ??= record.ClusterOfOldProfiles;
                if (cluster != null)
                    record.ClusterOfProfile[secret] = cluster;
                isMisplaced |= secrets.IsWithMachine(text) && StaysInFolder(cluster ?? record.Cluster);
            }
            catch (Exception e)
            {
                failure = e;
                locked.Add(text);
            }
        var proven = record.Profiles.OfType<string>().Count(SecretProtection.IsProtected) - locked.Count;
        record.Profiles = [.. opened.Distinct()];
        if (record.AppleSignInUserToken is { } token)
            record.AppleSignInUserToken = OpenedOrAsItIs(token);
        return new(record, locked, proven, isMisplaced, failure);
    }

    /// <summary>A new device has the cluster that the game comes with.</summary>
    bool StaysInFolder(string? cluster) => ownCluster != null && (cluster ?? ownCluster) == ownCluster;

    void PrepareKeys(LocalGameData record)
    {
        foreach (var staysInFolder in record.Profiles.Select(record.ClusterOf).Append(record.Cluster).Select(StaysInFolder).Distinct())
            try
            {
                secrets.PrepareKey(_locked, staysInFolder);
            }
            catch (Exception e)
            {
                // Saving tries again, and tells the player.
                logger.Error($"The key of the saved data can't be reached: {e.Message}");
            }
    }

    string OpenedOrAsItIs(string text)
    {
        try
        {
            return Unprotect(text).Secret;
        }
        catch (Exception)
        {
            return text;
        }
    }

    static string BackupOf(string path) => path + ".backup";

    static IEnumerable<string>? NamedIn(string file) => ReadNames(file)?.Profiles?.OfType<string>();

    static Named? NamesOrNone(string file)
    {
        try
        {
            return ReadNames(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static Named? ReadNames(string file)
    {
        try
        {
            return File.Exists(file) ? JsonConvert.DeserializeObject<Named>(File.ReadAllText(file)) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}

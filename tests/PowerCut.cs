using Microsoft.Data.Sqlite;

namespace Fieldmark;

/// <summary>
/// What a power cut leaves of a backend's folder: all that was flushed to the disk, and of everything else any part or nothing, each file
/// for itself.
/// </summary>
static class PowerCut
{
    const int Block = 4096;

    /// <summary>Each change of a player is flushed before anybody hears of it, and a file that has a log before the log begins anew.</summary>
    static readonly string[] Flushed = ["players.db", "players.db-wal", "matches.db", "ports.json"];

    /// <summary>Copies the folder of a running backend as it would be found afterwards.</summary>
    public static void Copy(string from, string to, Random random)
    {
        // One moment for all files: whoever wants to write meanwhile has to wait.
        using var players = Hold(Path.Join(from, "players.db"));
        using var matches = Hold(Path.Join(from, "matches.db"));
        DamagedFolder.Copy(from, to);
        foreach (var file in Directory.GetFiles(to, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            if (!Flushed.Contains(Path.GetRelativePath(to, file)))
                Lose(file, random);
    }

    static SqliteConnection Hold(string database)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = database, Pooling = false }.ToString());
        connection.Open();
        using var hold = new SqliteCommand("begin immediate", connection);
        hold.ExecuteNonQuery();
        return connection;
    }

    static void Lose(string file, Random random)
    {
        var bytes = File.ReadAllBytes(file);
        switch (random.Next(5))
        {
            case 0:
                File.Delete(file);
                return;
            case 1:
                return;
            case 2:
                bytes = [];
                break;
            case 3:
                bytes = bytes[..random.Next(bytes.Length + 1)];
                break;
            default:
                // Its length is known, and some blocks never came.
                for (var start = 0; start < bytes.Length; start += Block)
                    if (random.Next(4) == 0)
                        bytes.AsSpan(start, Math.Min(Block, bytes.Length - start)).Clear();
                break;
        }
        File.WriteAllBytes(file, bytes);
    }
}

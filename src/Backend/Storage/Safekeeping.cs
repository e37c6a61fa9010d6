using System.Threading.Channels;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Storage;

/// <summary>Keeps a recent, checked copy of a database, and goes back to it when the database is damaged.</summary>
/// <param name="holdsSoundRows">Checks what SQLite can't know: the content of the rows.</param>
sealed class Safekeeping(string path, Func<SqliteConnection, bool> holdsSoundRows, TimeProvider time, ILogger log) : IAsyncDisposable
{
    /// <summary>The first copy waits for the start of the game to be over.</summary>
    static readonly TimeSpan Soon = TimeSpan.FromSeconds(3), Later = TimeSpan.FromMinutes(1);

    /// <summary>In place of a number of saves: there is no file, or nothing in it; and the file is damaged.</summary>
    const long Nothing = -1, Damaged = -2;

    readonly string _copy = path + ".backup";
    readonly Channel<bool> _urgent = Channel.CreateBounded<bool>(1);
    readonly CancellationTokenSource _closing = new();
    Task _copying = Task.CompletedTask;
    int _isBehind;

    /// <summary>
    /// Makes sure that there is a sound file or none, and that it is the one that knows most. To be called before the database is opened.
    /// </summary>
    public Damage Repair()
    {
        var confirmed = SaveCount.Beside(path);
        // SQLite makes it anew from the log.
        File.Delete(path + "-shm");
        var saves = Check(path);
        if (saves == Damaged && File.Exists(path + "-wal"))
        {
            // What lies in the file itself may still be whole.
            Database.SetAside(path, onlyLog: true);
            saves = Check(path);
        }
        var savesOfCopy = Check(_copy, isThorough: false);
        if (savesOfCopy >= 0 && savesOfCopy > saves && Check(_copy) != savesOfCopy)
            savesOfCopy = Damaged;
        if (savesOfCopy == Damaged)
            Database.SetAside(_copy);
        if (savesOfCopy >= 0 && savesOfCopy > saves)
        {
            // Before anything is moved, since the disk may be full.
            File.Copy(_copy, path + ".new", overwrite: true);
            Database.SetAside(path);
            File.Move(path + ".new", path);
            log.LogError(
                "{File} was damaged. It was set aside, and its copy from {Time} has taken its place", path, File.GetLastWriteTime(_copy));
            return savesOfCopy >= confirmed ? Damage.None : Damage.Restored;
        }
        var isNew = saves == Nothing && savesOfCopy == Nothing && confirmed is null or 0;
        if (isNew || saves >= (confirmed ?? 0))
            return Damage.None;
        if (saves == Damaged)
            Database.SetAside(path);
        log.LogError("{File} was damaged, and its copy doesn't hold what is missing", path);
        return saves >= 0 ? Damage.Restored : Damage.Lost;
    }

    public void Start()
    {
        // A program that was killed has left changes that the copy lacks.
        Changed(isUrgent: true);
        _copying = Task.Run(KeepCopying);
    }

    /// <param name="isUrgent">For what must not wait a minute: an account that has come or gone.</param>
    public void Changed(bool isUrgent)
    {
        Volatile.Write(ref _isBehind, 1);
        if (isUrgent)
            _urgent.Writer.TryWrite(true);
    }

    /// <summary>To be called once nothing changes any more.</summary>
    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync();
        await _copying.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        CopyIfBehind();
        _closing.Dispose();
    }

    async Task KeepCopying()
    {
        var urgent = _urgent.Reader.ReadAsync(_closing.Token).AsTask();
        while (true)
        {
            if (await Task.WhenAny(urgent, Task.Delay(Later, time, _closing.Token)) == urgent)
                urgent = _urgent.Reader.ReadAsync(_closing.Token).AsTask();
            await Task.Delay(Soon, time, _closing.Token);
            CopyIfBehind();
        }
    }

    void CopyIfBehind()
    {
        if (Interlocked.Exchange(ref _isBehind, 0) == 0)
            return;
        var beside = _copy + ".new";
        try
        {
            File.Delete(beside);
            OwnerOnly.Prepare(beside);
            using (var source = Connect(path))
            using (var target = Connect(beside, SqliteOpenMode.ReadWriteCreate))
            {
                // The copy wouldn't wait by itself, and a database that closes has the file for a moment to itself.
                Scalar(source, "pragma busy_timeout = 30000");
                source.BackupDatabase(target);
                // One file that is whole by itself.
                Scalar(target, "pragma journal_mode = delete");
            }
            // What has been damaged while the backend runs must not take the place of the good copy.
            if (Check(beside) is var saves && (saves < 0 || saves < Check(_copy, isThorough: false)))
                throw new InvalidDataException("The database is damaged.");
            File.Move(beside, _copy, overwrite: true);
        }
        catch (Exception failure) when (failure is SqliteException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            // For the next try, though nothing may change until then.
            Volatile.Write(ref _isBehind, 1);
            log.LogError(failure, "No copy of {File} could be made", path);
        }
    }

    /// <summary>How often the file has been saved. One that merely can't be used now is not damaged: that fails.</summary>
    /// <param name="isThorough">Otherwise only the number is read, which may stand in a damaged file.</param>
    long Check(string file, bool isThorough = true)
    {
        if (!File.Exists(file))
            return Nothing;
        try
        {
            using var connection = Connect(file);
            return isThorough && !(Scalar(connection, "pragma integrity_check") is "ok" && holdsSoundRows(connection))
                ? Damaged
                : SaveCount.In(connection) ?? Nothing;
        }
        catch (InvalidDataException)
        {
            return Damaged;
        }
        catch (SqliteException failure)
            when (failure.SqliteErrorCode == SQLitePCL.raw.SQLITE_ERROR || Database.IsDamaged(file, failure))
        {
            return Damaged;
        }
    }

    static object? Scalar(SqliteConnection connection, string sql)
    {
        using var command = new SqliteCommand(sql, connection);
        return command.ExecuteScalar();
    }

    static SqliteConnection Connect(string file, SqliteOpenMode mode = SqliteOpenMode.ReadWrite)
    {
        var connection =
            new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Mode = mode, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }
}

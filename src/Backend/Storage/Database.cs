using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace Fieldmark.Backend.Storage;

/// <summary>
/// The file that everything is kept in. One thread does all the work, and whatever waits for it shares one transaction:
/// a change is on the disk when its task ends, and hundreds a second cost no more than a few.
/// </summary>
public sealed class Database : IDisposable
{
    /// <summary>As much may be lost of a file that isn't precious when the power fails.</summary>
    static readonly TimeSpan UntilFlushed = TimeSpan.FromSeconds(4);

    /// <summary>In pages. A log that is written to all the time never ends by itself, and has to be ended while everybody waits.</summary>
    const int LongestLog = 16_000;

    /// <summary>What stands behind a file's name in those that belong to it.</summary>
    static readonly string[] Parts = ["", "-wal", "-shm"];

    readonly BlockingCollection<Job> _jobs = [];
    readonly Dictionary<string, SqliteCommand> _commands = [];
    readonly string _path;
    readonly Action<Database> _prepare;
    readonly bool _isPrecious;
    readonly Thread _worker;

    /// <summary>Held by whoever works beside the thread, on a connection of his own. The file isn't closed meanwhile.</summary>
    readonly Lock _beside = new();

    SqliteConnection? _connection;
    SaveCount? _saves;
    long _changes;
    int _isFlushDue;
    volatile bool _isLogTooLong;

    /// <summary>The file is opened, and <paramref name="prepare"/> makes its tables, when somebody first needs it.</summary>
    /// <param name="path">The file.</param>
    /// <param name="prepare">Makes the tables.</param>
    /// <param name="isPrecious">
    /// Otherwise nobody waits for the disk, and a power cut takes the last changes back; and a damaged file is set aside, whenever that
    /// shows, for a new one to take its place.
    /// </param>
    public Database(string path, Action<Database> prepare, bool isPrecious = true)
    {
        (_path, _prepare, _isPrecious) = (path, prepare, isPrecious);
        _worker = new Thread(Work) { IsBackground = true, Name = "Backend database" };
        _worker.Start();
    }

    /// <summary>Opens a precious file at once, and fails when that can't be done.</summary>
    public static async Task<Database> Open(string path, Action<Database> prepare)
    {
        var database = new Database(path, prepare);
        try
        {
            await database.Do(static _ => { });
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    /// <summary>Whether the file, or the log beside it, is of no use: it is damaged, or the disk doesn't give it out.</summary>
    internal static bool IsDamaged(string path, SqliteException failure)
    {
        if (failure.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB
            || failure.SqliteExtendedErrorCode == SQLitePCL.raw.SQLITE_IOERR_SHORT_READ)
            return true;
        try
        {
            foreach (var part in Parts.Where(part => File.Exists(path + part)))
            {
                using var file = new FileStream(path + part, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
                file.CopyTo(Stream.Null);
            }
            return false;
        }
        catch (Exception unreadable) when (unreadable is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    /// <summary>Keeps a damaged file for whoever can repair it, and the ones before it too.</summary>
    internal static void SetAside(string path, bool onlyLog = false)
    {
        var aside = path + ".damaged";
        for (var number = 2; Parts.Any(part => File.Exists(aside + part)); number++)
            aside = $"{path}.damaged-{number}";
        foreach (var part in Parts.Skip(onlyLog ? 1 : 0).Where(part => File.Exists(path + part)))
            File.Move(path + part, aside + part);
    }

    /// <summary>Runs <paramref name="work"/> on the database's thread. The task ends once its changes are on the disk.</summary>
    public Task<T> Do<T>(Func<Database, T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        T result = default!;
        _jobs.Add(new Job(() => result = work(this), () => done.TrySetResult(result), failure => done.TrySetException(failure)));
        return done.Task;
    }

    public Task Do(Action<Database> work) => Do(database =>
    {
        work(database);
        return true;
    });

    /// <summary>Runs a statement with its parameters "@0", "@1" and so on. To be called within <see cref="Do{T}"/> only.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> parameters) => Prepare(sql, parameters).ExecuteNonQuery();

    /// <summary>Reads all rows of a query. To be called within <see cref="Do{T}"/> only.</summary>
    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> parameters) =>
        ReadRows(Prepare(sql, parameters), read);

    /// <summary>Reads all rows of a long query beside the database's thread, where everybody's changes would wait for it.</summary>
    public Task<List<T>> QueryBeside<T>(string sql, Func<SqliteDataReader, T> read) => Task.Run(() =>
    {
        lock (_beside)
        {
            ObjectDisposedException.ThrowIf(_connection == null, this);
            using var beside = Connect(SqliteOpenMode.ReadOnly);
            beside.Open();
            using var query = new SqliteCommand(sql, beside);
            return ReadRows(query, read);
        }
    });

    public void Dispose()
    {
        _jobs.CompleteAdding();
        _worker.Join();
        Close();
        _jobs.Dispose();
    }

    void OpenFile()
    {
        _connection = Connect(SqliteOpenMode.ReadWriteCreate);
        try
        {
            OwnerOnly.Prepare(_path);
            _connection.Open();
            // The change to a log is undone when the journal that was deleted after it comes back with the power, and then all is gone.
            Execute("pragma synchronous = extra");
            Execute("pragma journal_mode = wal");
            Execute(_isPrecious ? "pragma synchronous = full" : "pragma synchronous = normal");
            if (!_isPrecious)
                Execute("pragma wal_autocheckpoint = 0");
            if (!_isPrecious && Query("pragma integrity_check", row => row.GetString(0)) is not ["ok"])
                throw new SqliteException("The file is damaged.", SQLitePCL.raw.SQLITE_CORRUPT);
            Execute("begin");
            _prepare(this);
            if (_isPrecious)
                _saves = new SaveCount(this, _path);
            Execute("commit");
            _changes = SQLitePCL.raw.sqlite3_total_changes(_connection.Handle);
        }
        catch
        {
            Close();
            throw;
        }
    }

    SqliteConnection Connect(SqliteOpenMode mode) =>
        new(new SqliteConnectionStringBuilder { DataSource = _path, Pooling = false, Mode = mode }.ToString());

    void Close()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _commands.Clear();
        lock (_beside)
        {
            _connection?.Dispose();
            _saves?.Dispose();
            (_connection, _saves) = (null, null);
        }
    }

    static List<T> ReadRows<T>(SqliteCommand query, Func<SqliteDataReader, T> read)
    {
        using var reader = query.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    SqliteCommand Prepare(string sql, ReadOnlySpan<object?> parameters)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _connection!.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < parameters.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = "@" + i });
            _commands.Add(sql, command);
        }
        for (var i = 0; i < parameters.Length; i++)
            command.Parameters[i].Value = parameters[i] ?? DBNull.Value;
        return command;
    }

    void Work()
    {
        var batch = new List<Job>();
        foreach (var first in _jobs.GetConsumingEnumerable())
        {
            batch.Add(first);
            while (_jobs.TryTake(out var next))
                batch.Add(next);
            Commit(batch);
            batch.Clear();
        }
    }

    void Commit(List<Job> batch, bool isAgain = false)
    {
        var done = new List<Job>(batch.Count);
        try
        {
            if (_connection == null)
                OpenFile();
            Execute("begin");
            foreach (var job in batch)
            {
                // One job's failure must not cost the others their changes.
                Execute("savepoint job");
                try
                {
                    job.Run();
                    Execute("release job");
                    done.Add(job);
                }
                catch (Exception failure) when (isAgain || !IsUseless(failure))
                {
                    // A full disk has taken back the whole transaction, and that is what everybody has to hear.
                    if (SQLitePCL.raw.sqlite3_get_autocommit(_connection!.Handle) != 0)
                        throw;
                    Execute("rollback to job");
                    Execute("release job");
                    job.Fail(failure);
                }
            }
            var changes = SQLitePCL.raw.sqlite3_total_changes(_connection!.Handle);
            if (changes != _changes && !File.Exists(_path))
                throw new SqliteException($"{_path} is gone, and nobody would find there what is saved now.", SQLitePCL.raw.SQLITE_IOERR);
            var isSaved = _saves != null && changes != _changes;
            if (isSaved)
                _saves!.Add();
            Execute("commit");
            if (isSaved)
                _saves!.Confirm();
            if (!_isPrecious && changes != _changes && Interlocked.Exchange(ref _isFlushDue, 1) == 0)
                _ = FlushSoon();
            _changes = SQLitePCL.raw.sqlite3_total_changes(_connection.Handle);
        }
        catch (Exception failure)
        {
            TryRollBack();
            if (!isAgain && IsUseless(failure) && TryReplaceFile())
            {
                Commit(batch, isAgain: true);
                return;
            }
            // The disk is full or gone: nobody hears that a change was kept that was not.
            foreach (var job in batch)
                job.Fail(failure);
            return;
        }
        foreach (var job in done)
            job.Complete();
        if (_isLogTooLong)
            BeginLogAnew();
    }

    /// <summary>
    /// Flushes the log and moves it into the file, beside the work on both: on the database's thread all answers would wait for the disk.
    /// </summary>
    async Task FlushSoon()
    {
        await Task.Delay(UntilFlushed);
        Volatile.Write(ref _isFlushDue, 0);
        lock (_beside)
        {
            if (_connection == null)
                return;
            try
            {
                using var beside = Connect(SqliteOpenMode.ReadWrite);
                beside.Open();
                using var flush = new SqliteCommand("pragma wal_checkpoint(passive)", beside);
                using var result = flush.ExecuteReader();
                _isLogTooLong = result.Read() && result.GetInt32(1) > LongestLog;
            }
            catch (SqliteException)
            {
                // The next change finds out what is wrong with the file.
            }
        }
    }

    /// <summary>Hardly anything is left to move, as the rest has just been moved beside the work.</summary>
    void BeginLogAnew()
    {
        _isLogTooLong = false;
        try
        {
            Execute("pragma wal_checkpoint(restart)");
        }
        catch (SqliteException)
        {
            // The next change finds out what is wrong with the file.
        }
    }

    /// <summary>Whether it is time for a new file.</summary>
    bool IsUseless(Exception failure) => !_isPrecious && failure is SqliteException damage && IsDamaged(_path, damage);

    bool TryReplaceFile()
    {
        try
        {
            Close();
            SetAside(_path);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    void TryRollBack()
    {
        if (_connection == null)
            return;
        try
        {
            Execute("rollback");
        }
        catch (SqliteException)
        {
            // Some failures have already ended the transaction.
        }
        // What was taken back still counts, and the next one who only reads would be taken for one who saves.
        _changes = SQLitePCL.raw.sqlite3_total_changes(_connection.Handle);
    }

    sealed record Job(Action Run, Action Complete, Action<Exception> Fail);
}

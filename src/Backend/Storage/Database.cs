using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;

namespace Fieldmark.Backend.Storage;

/// <summary>
/// The file that everything is kept in. One thread does all the work, and whatever waits for it shares one transaction:
/// a change is on the disk when its task ends, and hundreds a second cost no more than a few.
/// </summary>
public sealed class Database : IDisposable
{
    readonly BlockingCollection<Job> _jobs = [];
    readonly SqliteConnection _connection;
    readonly Dictionary<string, SqliteCommand> _commands = [];
    readonly Thread _worker;

    Database(SqliteConnection connection, bool survivesPowerCut)
    {
        _connection = connection;
        Execute("pragma journal_mode = wal");
        Execute(survivesPowerCut ? "pragma synchronous = full" : "pragma synchronous = off");
        _worker = new Thread(Work) { IsBackground = true, Name = "Backend database" };
        _worker.Start();
    }

    /// <summary>
    /// Opens a file and prepares it. A damaged one is set aside for whoever can repair it, and a new one takes its place:
    /// better to begin anew than not at all.
    /// </summary>
    /// <param name="path">The file.</param>
    /// <param name="prepare">Makes the tables.</param>
    /// <param name="survivesPowerCut">Without it a change survives a crash of the program only, and is there sooner.</param>
    public static async Task<Database> Open(string path, Action<Database> prepare, bool survivesPowerCut = true)
    {
        try
        {
            return await TryOpen(path, prepare, survivesPowerCut);
        }
        catch (SqliteException failure) when (TellsOfDamage(failure))
        {
            SetAside(path);
            return await TryOpen(path, prepare, survivesPowerCut);
        }
    }

    internal static bool TellsOfDamage(SqliteException failure) =>
        failure.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB;

    internal static void SetAside(string path)
    {
        foreach (var part in new[] { "", "-wal", "-shm" })
        {
            if (File.Exists(path + part))
                File.Move(path + part, path + ".damaged" + part, true);
        }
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
    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> parameters)
    {
        using var reader = Prepare(sql, parameters).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    public void Dispose()
    {
        _jobs.CompleteAdding();
        _worker.Join();
        foreach (var command in _commands.Values)
            command.Dispose();
        _connection.Dispose();
        _jobs.Dispose();
    }

    static async Task<Database> TryOpen(string path, Action<Database> prepare, bool survivesPowerCut)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            connection.Open();
            var database = new Database(connection, survivesPowerCut);
            try
            {
                await database.Do(prepare);
                return database;
            }
            catch
            {
                database.Dispose();
                throw;
            }
        }
        catch
        {
            await connection.DisposeAsync();
            throw;
        }
    }

    SqliteCommand Prepare(string sql, ReadOnlySpan<object?> parameters)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _connection.CreateCommand();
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

    void Commit(List<Job> batch)
    {
        var done = new List<Job>(batch.Count);
        try
        {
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
                catch (Exception failure)
                {
                    Execute("rollback to job");
                    Execute("release job");
                    job.Fail(failure);
                }
            }
            Execute("commit");
        }
        catch (Exception failure)
        {
            // The disk is full or gone: nobody hears that a change was kept that was not.
            TryRollBack();
            foreach (var job in batch)
                job.Fail(failure);
            return;
        }
        foreach (var job in done)
            job.Complete();
    }

    void TryRollBack()
    {
        try
        {
            Execute("rollback");
        }
        catch (SqliteException)
        {
            // Some failures have already ended the transaction.
        }
    }

    sealed record Job(Action Run, Action Complete, Action<Exception> Fail);
}

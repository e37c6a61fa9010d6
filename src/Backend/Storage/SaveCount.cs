using System.Globalization;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Fieldmark.Backend.Storage;

/// <summary>
/// How often a database has been saved. The number stands in the database, so that of two copies it is known which knows more, and in a
/// small file beside it, which tells whether the database still knows everything that was ever confirmed.
/// </summary>
sealed class SaveCount : IDisposable
{
    const int Digits = 19;

    readonly Database _database;
    readonly FileStream? _beside;
    long _count;

    /// <summary>To be made within <see cref="Database.Do{T}"/>. What has been lost by now counts as told.</summary>
    public SaveCount(Database database, string path)
    {
        _database = database;
        // A wrong byte must not make a file seem to know more than it does, so the number has its mirror image beside it.
        database.Execute("create table if not exists saves (count integer not null, mirror integer not null)");
        database.Execute("insert into saves select 0, 0 where not exists (select 1 from saves)");
        _count = database.Query("select count from saves", row => row.GetInt64(0)).Single();
        try
        {
            File.Delete(FileBeside(path));
            _beside = OwnerOnly.Open(FileBeside(path), FileShare.ReadWrite | FileShare.Delete);
            WriteBeside();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Without it a loss may go unnoticed, which is no reason not to play.
        }
    }

    /// <summary>The number in a database; none when it was never saved. One from before there were numbers has 0.</summary>
    public static long? In(SqliteConnection connection)
    {
        using var tables = new SqliteCommand("select count(*), total(name = 'saves') from sqlite_schema where type = 'table'", connection);
        using var table = tables.ExecuteReader();
        table.Read();
        if (table.GetInt64(0) == 0 || table.GetInt64(1) == 0)
            return table.GetInt64(0) == 0 ? null : 0;
        using var saves = new SqliteCommand("select count, mirror from saves", connection);
        using var row = saves.ExecuteReader();
        return row.Read() && row.GetInt64(0) == -row.GetInt64(1)
            ? row.GetInt64(0)
            : throw new InvalidDataException("The number of saves is damaged.");
    }

    /// <summary>The number that was confirmed last; none when that can't be known.</summary>
    public static long? Beside(string path)
    {
        try
        {
            var text = File.ReadAllText(FileBeside(path));
            return text.Length == 2 * Digits && text[..Digits] == text[Digits..] && long.TryParse(text[..Digits], out var count)
                ? count
                : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>To be called in each transaction that changes something, and <see cref="Confirm"/> once it has ended well.</summary>
    public void Add() => _database.Execute("update saves set count = count + 1, mirror = mirror - 1");

    public void Confirm()
    {
        _count++;
        WriteBeside();
    }

    public void Dispose() => _beside?.Dispose();

    static string FileBeside(string path) => path + ".saves";

    /// <summary>It never waits for the disk: after a power cut the number may be too low, and then says nothing.</summary>
    void WriteBeside()
    {
        if (_beside == null)
            return;
        var number = _count.ToString($"D{Digits}", CultureInfo.InvariantCulture);
        try
        {
            RandomAccess.Write(_beside.SafeFileHandle, Encoding.ASCII.GetBytes(number + number), 0);
        }
        catch (IOException)
        {
            // The change itself is on the disk.
        }
    }
}

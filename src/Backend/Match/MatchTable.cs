using System.Text.Json;
using System.Text.Json.Serialization;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Storage;

namespace Fieldmark.Backend.Match;

/// <summary>Who plays a team. The computer has neither account nor token; of a person's token only the hash is kept.</summary>
public sealed record Seat(string? PlayerId, string? TokenHash);

/// <summary>A match as it was agreed on.</summary>
public sealed record MatchRecord(string Id, MatchSetup Setup, IReadOnlyList<Seat> Seats);

/// <summary>A match as it lies on the disk. Batches stay in their written form: as objects they would be a hundred times as big.</summary>
public sealed record KeptMatch(MatchRecord Record, MatchState State, IReadOnlyList<byte[]> Batches, bool IsReported = false);

/// <summary>
/// The running matches on the disk, in a file of their own: they are written with every action, and nobody misses them later.
/// </summary>
public sealed class MatchTable(string path) : IDisposable
{
    /// <summary>More than anybody will ever come back to, and still only a few hundred kilobytes.</summary>
    const int MostEnds = 5000;

    readonly Database _database = new(path, database =>
    {
        database.Execute(
            "create table if not exists matches (id text primary key, record blob not null, state blob not null, reported integer not null default 0)");
        // Not beside the state, which changes with every move: a row is always written whole.
        database.Execute("create table if not exists records (match text primary key, record blob not null)");
        database.Execute("insert or ignore into records select id, record from matches where record <> x''");
        database.Execute("update matches set record = x'' where record <> x''");
        database.Execute(
            "create table if not exists batches (match text, version integer, batch blob not null, primary key (match, version))");
        database.Execute("create table if not exists ends (token text primary key, outcome integer not null)");
        // Those of a match that was played while its file had to be replaced.
        database.Execute("delete from batches where match not in (select id from matches)");
    }, isPrecious: false);

    public Task Add(MatchRecord record, MatchState state, IReadOnlyList<byte[]> batches)
    {
        var written = JsonSerializer.SerializeToUtf8Bytes(record, MatchTableJson.Default.MatchRecord);
        var current = JsonSerializer.SerializeToUtf8Bytes(state, MatchTableJson.Default.MatchState);
        return _database.Do(database =>
        {
            database.Execute("insert into matches (id, record, state) values (@0, x'', @1)", record.Id, current);
            database.Execute("insert into records values (@0, @1)", record.Id, written);
            AddBatches(database, record.Id, 0, batches);
        });
    }

    public Task Save(string id, MatchState state, int version, IReadOnlyList<byte[]> batches)
    {
        var current = JsonSerializer.SerializeToUtf8Bytes(state, MatchTableJson.Default.MatchState);
        return _database.Do(database =>
        {
            database.Execute("update matches set state = @1 where id = @0", id, current);
            AddBatches(database, id, version, batches);
        });
    }

    public Task MarkReported(string id) => _database.Do(database => database.Execute("update matches set reported = 1 where id = @0", id));

    public Task Remove(string id) => _database.Do(database =>
    {
        database.Execute("delete from matches where id = @0", id);
        database.Execute("delete from records where match = @0", id);
        database.Execute("delete from batches where match = @0", id);
    });

    /// <summary>What stays of a match that nobody has come back to: how it ended, for the hash of each player's token.</summary>
    public Task KeepEnds(IEnumerable<(string TokenHash, MatchOutcome Outcome)> ends) => _database.Do(database =>
    {
        foreach (var (token, outcome) in ends)
            database.Execute("insert or replace into ends values (@0, @1)", token, (int)outcome);
        database.Execute("delete from ends where rowid <= (select max(rowid) from ends) - @0", MostEnds);
    });

    public Task<MatchOutcome?> EndOf(string tokenHash) => _database.Do(database =>
        database.Query("select outcome from ends where token = @0", row => (MatchOutcome?)row.GetInt32(0), tokenHash).FirstOrDefault());

    public Task<List<string>> Ids() => _database.Do(database => database.Query("select id from matches", row => row.GetString(0)));

    public Task<KeptMatch> Load(string id) => _database.Do(database =>
    {
        var record = database.Query("select record from records where match = @0",
            row => JsonSerializer.Deserialize((byte[])row[0], MatchTableJson.Default.MatchRecord)!, id).Single();
        var (state, isReported) = database.Query("select state, reported from matches where id = @0",
            row => (JsonSerializer.Deserialize((byte[])row[0], MatchTableJson.Default.MatchState)!, row.GetBoolean(1)), id).Single();
        state.Setup = record.Setup;
        return new KeptMatch(record, state,
            database.Query("select batch from batches where match = @0 order by version", batch => (byte[])batch[0], id), isReported);
    });

    public void Dispose() => _database.Dispose();

    static void AddBatches(Database database, string id, int version, IReadOnlyList<byte[]> batches)
    {
        foreach (var batch in batches)
            database.Execute("insert into batches (match, version, batch) values (@0, @1, @2)", id, version++, batch);
    }
}

/// <summary>How matches are written down.</summary>
[JsonSerializable(typeof(MatchRecord))]
[JsonSerializable(typeof(MatchState))]
sealed partial class MatchTableJson : JsonSerializerContext;

/*
 * Stores each player as two JSON blobs, the state and the owned cards, with a SHA-256 sum of each
 * beside them. Save turns the new states into bytes on the caller's side, then hands the database
 * one piece of work that writes blobs, sums and the rows derived from them: links, printed counts
 * and market orders. Load joins the two blobs into one PlayerState again. The counting queries and
 * OpenedBy go straight to the tables and build no player. The tables come from Create, while
 * IsSound also copes with a database that has none yet, or none for sums.
 */
using System.Collections.Immutable;
using System.Security.Cryptography;
using System.Text.Json;
using Fieldmark.Backend.Printed;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.Trading;
using Microsoft.Data.Sqlite;

namespace Fieldmark.Backend.Players;

/// <summary>Copies of each card that anybody has. A card that is missing has none.</summary>
public sealed record CopyCounts(IReadOnlyDictionary<string, long> Copies, IReadOnlyDictionary<string, long> Printed);

/// <summary>Players in the database.</summary>
public sealed class PlayerTable(Database database)
{
    /// <summary>
    /// Tables that exist are left as they are, so this can run on a filled database, but a column
    /// added to one of these statements would not reach it.
    /// </summary>
    public static void Create(Database database)
    {
        database.Execute("create table if not exists players (id text primary key, state blob not null)");
        // Apart from the state, which is written far more often.
        database.Execute("create table if not exists cards (player text primary key, cards blob not null)");
        database.Execute(
            "create table if not exists links (key text not null, player text not null, primary key (key, player)) without rowid");
        // The primary key begins with key, which serves OpenedBy; finding the links of one player
        // needs this index.
        database.Execute("create index if not exists links_of_player on links (player)");
        // A wrong byte may leave a text that can be read, and says something else.
        database.Execute("create table if not exists sums (player text primary key, state blob, cards blob) without rowid");
        // A printed card stays in the world when its owner has gone.
        database.Execute("create table if not exists printed (card text primary key, copies integer not null) without rowid");
        MarketTable.Create(database);
    }

    /// <summary>Whether every player is whole. One who was last saved before there were sums only has to be readable.</summary>
    public static bool IsSound(SqliteConnection connection)
    {
        using var tables = new SqliteCommand("select group_concat(name, ' ') from sqlite_schema where type = 'table'", connection);
        var names = (tables.ExecuteScalar() as string ?? "").Split(' ');
        // Over no rows group_concat gives null, which becomes "" and splits into one empty name: a
        // database without tables has no player who could be broken.
        if (names is [""])
            return true;
        // Both queries give four columns, with nulls where sums don't exist. The left joins keep a
        // player whose cards are missing in the result, so that the check below can reject him.
        using var query = new SqliteCommand(names.Contains("sums")
            ? "select p.state, c.cards, s.state, s.cards from players p left join cards c on c.player = id left join sums s on s.player = id"
            : "select state, cards, null, null from players left join cards on player = id", connection);
        using var row = query.ExecuteReader();
        while (row.Read())
        {
            if (row[0] is not byte[] state || row[1] is not byte[] cards || !Fits(state, row[2]) || !Fits(cards, row[3]))
                return false;
            // One sum can be there without the other: when a player without sums is saved with
            // unchanged cards, only the state gets its sum. Then both texts are parsed as well.
            if ((row.IsDBNull(2) || row.IsDBNull(3)) && !IsReadable(state, cards))
                return false;
        }
        return true;

        // A missing sum fits anything here; the caller then tests whether the text can be read.
        static bool Fits(byte[] text, object sum) => sum is not byte[] known || known.SequenceEqual(SHA256.HashData(text));
    }

    /// <summary>
    /// Gives null for an unknown id, and also for a player without a row in cards, since the join
    /// is an inner one.
    /// </summary>
    public Task<PlayerState?> Load(string id) => database.Do(database =>
        database.Query(
            "select state, cards from players join cards on player = id where id = @0", row => Read((byte[])row[0], (byte[])row[1]),
            id).FirstOrDefault());

    /// <summary>Every card that somebody owns.</summary>
    public Task<List<string>> OwnedCards() => database.QueryBeside(
        "select distinct value ->> 'CardId' from cards, json_each(cast(cards as text))", row => row.GetString(0));

    /// <summary>How many copies of each card players own or have for sale, and how many were ever printed.</summary>
    public async Task<CopyCounts> CountCopies() => new(
        await Count("""
            select card, count(*) from (
                select value ->> 'CardId' as card from cards, json_each(cast(cards as text))
                union all select card from sell_orders where closes_at > 0)
            group by card
            """),
        await Count("select card, copies from printed"));

    /// <summary>
    /// ToDictionary throws on a repeated key, so a query given here must return each card once.
    /// </summary>
    async Task<Dictionary<string, long>> Count(string counts) =>
        (await database.QueryBeside(counts, row => KeyValuePair.Create(row.GetString(0), row.GetInt64(1)))).ToDictionary();

    /// <summary>The accounts that a link opens, oldest first.</summary>
    public Task<List<string>> OpenedBy(string link) => database.Do(database =>
        database.Query("select player from links where key = @0 order by player", row => row.GetString(0), link));

    /// <summary>Keeps changes of players and whatever belongs to them, all or nothing.</summary>
    public Task Save(IEnumerable<(PlayerState? Before, PlayerState After)> changes, Action<Database>? alongside = null)
    {
        // ToList makes the texts now; left lazy, they would be made inside the database's work.
        var writes = changes.Select(change => Writing(change.Before, change.After)).ToList();
        return database.Do(database =>
        {
            // Goes first, so a Refusal thrown here comes before any player is written.
            alongside?.Invoke(database);
            writes.ForEach(write => write(database));
        });
    }

    // The texts are made here, so that the database's one thread only has to store them.
    static Action<Database> Writing(PlayerState? before, PlayerState after)
    {
        var state = Write(after);
        // Compares references, not contents: a state made with "with" keeps its list and skips the
        // write. A new player has no list before, so even an empty one is written, and Load finds
        // its row.
        var cards = before?.Cards == after.Cards
            ? null
            : JsonSerializer.SerializeToUtf8Bytes(after.Cards, PlayerJson.Default.ImmutableListOwnedCard);
        var (stateSum, cardsSum) = (SHA256.HashData(state), cards is null ? null : SHA256.HashData(cards));
        return database =>
        {
            database.Execute(
                "insert into sums (player, state, cards) values (@0, @1, @2) on conflict do update set state = @1, cards = coalesce(@2, cards)",
                after.Id, stateSum, cardsSum);
            database.Execute("insert into players (id, state) values (@0, @1) on conflict do update set state = @1", after.Id, state);
            if (cards is not null)
                database.Execute("insert into cards (player, cards) values (@0, @1) on conflict do update set cards = @1", after.Id, cards);
            MarketTable.Mirror(database, before, after);
            // Runs once for each copy: three copies of a card that is new to the table insert 1,
            // then raise it to 2 and 3.
            foreach (var copy in NewlyPrinted(before, after))
                database.Execute(
                    "insert into printed (card, copies) values (@0, 1) on conflict do update set copies = copies + 1", copy.CardId);
            // Ends the work for this player when his links are the same list, so only writes about
            // links may follow.
            if (before?.Links == after.Links)
                return;
            database.Execute("delete from links where player = @0", after.Id);
            foreach (var link in after.Links)
                database.Execute("insert into links (key, player) values (@0, @1)", link.Key, after.Id);
        };
    }

    /// <summary>
    /// An order that was open before and is completed now differs from its old self, passes Except
    /// and counts; one completed in both states is equal and drops out. A completed order therefore
    /// has to stay equal from then on, or its copies count again.
    /// </summary>
    static IEnumerable<OwnedCard> NewlyPrinted(PlayerState? before, PlayerState after) =>
        before is null || before.PrintOrders == after.PrintOrders
            ? []
            : after.PrintOrders.Except(before.PrintOrders)
                .Where(order => order.State == PrintOrderState.Completed)
                .SelectMany(order => order.Quote.Copies);

    /// <summary>
    /// The schema has no cascading deletes, so a new table with rows by player needs its own line
    /// here.
    /// </summary>
    public Task Delete(string id) => database.Do(database =>
    {
        database.Execute("delete from players where id = @0", id);
        database.Execute("delete from cards where player = @0", id);
        database.Execute("delete from sums where player = @0", id);
        database.Execute("delete from links where player = @0", id);
        MarketTable.DeleteOrdersOf(database, id);
    });

    /// <summary>
    /// Cards are not in this text, as PlayerState excludes them from JSON; Writing stores them
    /// apart and Read puts them back.
    /// </summary>
    public static byte[] Write(PlayerState player) => JsonSerializer.SerializeToUtf8Bytes(player, PlayerJson.Default.PlayerState);

    static bool IsReadable(byte[] state, byte[] cards)
    {
        try
        {
            Read(state, cards);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    static PlayerState Read(byte[] state, byte[] cards) =>
        JsonSerializer.Deserialize(state, PlayerJson.Default.PlayerState)! with
        {
            Cards = ReadCards(cards),
        };

    static ImmutableList<OwnedCard> ReadCards(byte[] cards) =>
        JsonSerializer.Deserialize(cards, PlayerJson.Default.ImmutableListOwnedCard)!;
}

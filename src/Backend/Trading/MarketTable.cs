using Fieldmark.Backend.Players;
using Fieldmark.Backend.Storage;
using Microsoft.Data.Sqlite;

namespace Fieldmark.Backend.Trading;

/// <summary>
/// The players' orders where buyers can find them, and what players have bought. The rows of orders mirror the sellers' states, which
/// alone decide. Sellers who are away are never brought up to now, so a row tells by itself when it closes.
/// </summary>
public sealed class MarketTable(Database database)
{
    public static void Create(Database database)
    {
        database.Execute("""
            create table if not exists sell_orders (
                id text primary key, card text not null, printable integer not null, price integer not null, expires_at integer not null,
                seller text not null, closes_at integer not null)
            """);
        database.Execute("create index if not exists sell_orders_of_seller on sell_orders (seller)");
        database.Execute("""
            create table if not exists sales (
                id text primary key, card text not null, printable integer not null, price integer not null, sold_at integer not null,
                offered_until integer)
            """);
        database.Execute("create index if not exists sales_of_card on sales (card, sold_at)");
        database.Execute("create index if not exists sales_of_offers on sales (offered_until)");
    }

    /// <summary>Follows a change of a player, within the transaction that keeps it.</summary>
    public static void Mirror(Database database, PlayerState? before, PlayerState after)
    {
        if (before?.SellOrders == after.SellOrders)
            return;
        // A closed order keeps its row for a while, for those who still look at it.
        foreach (var order in (before?.SellOrders ?? []).Except(after.SellOrders))
            database.Execute("update sell_orders set closes_at = 0 where id = @0", order.Id);
        foreach (var order in after.SellOrders.Except(before?.SellOrders ?? []))
        {
            database.Execute(
                "delete from sell_orders where seller = @0 and closes_at = 0 and expires_at < @1",
                after.Id, order.ExpiresAt.AddDays(-14).UtcTicks);
            database.Execute(
                "insert or replace into sell_orders values (@0, @1, @2, @3, @4, @5, @6)",
                order.Id, order.Copy.CardId, order.Copy.Printable, order.Price,
                order.ExpiresAt.UtcTicks, after.Id, order.ClosesAt().UtcTicks);
        }
    }

    public static void DeleteOrdersOf(Database database, string seller) =>
        database.Execute("delete from sell_orders where seller = @0", seller);

    /// <summary>Writes down a purchase, within the transaction that keeps it. A second one of the same listing fails that.</summary>
    public static void AddSale(Database database, Listing listing, DateTimeOffset now)
    {
        long? offeredUntil = listing.Seller == Listing.Simulated ? listing.ExpiresAt.UtcTicks : null;
        var added = database.Execute(
            "insert or ignore into sales values (@0, @1, @2, @3, @4, @5)",
            listing.Id, listing.CardId, listing.Printable, listing.Price, now.UtcTicks, offeredUntil);
        if (added == 0)
            throw new Refusal(ErrorCodes.SellOrderGone);
    }

    /// <summary>The orders that are still in their sellers' states, also those whose time is up.</summary>
    public Task<List<Listing>> Unclosed() => database.Do(database =>
        database.Query("select * from sell_orders where closes_at > 0", ReadOrder));

    /// <summary>An order, open or lately closed.</summary>
    public Task<Listing?> Find(string id) => database.Do(database =>
        database.Query("select * from sell_orders where id = @0", ReadOrder, id).FirstOrDefault());

    /// <summary>The offers of simulated players that would be open, had no player bought them.</summary>
    public Task<HashSet<string>> BoughtOffers(DateTimeOffset now) => database.Do(database =>
        database.Query("select id from sales where offered_until > @0", row => row.GetString(0), now.UtcTicks).ToHashSet());

    /// <summary>
    /// What players paid each other for a card, the latest first. Simulated sellers ask more than anybody who is simulated would pay, so
    /// what was bought of them says nothing about the price at which a card sells.
    /// </summary>
    public Task<List<(bool Printable, int Price)>> Sales(string cardId, DateTimeOffset since, int most) => database.Do(database =>
        database.Query(
            "select printable, price from sales where card = @0 and sold_at > @1 and offered_until is null order by sold_at desc limit @2",
            row => (row.GetBoolean(0), row.GetInt32(1)), cardId, since.UtcTicks, most));

    static Listing ReadOrder(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetBoolean(2), row.GetInt32(3), ReadTime(row, 4), row.GetString(5), ReadTime(row, 6));

    static DateTimeOffset ReadTime(SqliteDataReader row, int column) => new(row.GetInt64(column), TimeSpan.Zero);
}

using System.Security.Cryptography;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Printed;

/// <summary>The steps of an order, each from one state of its player to the next.</summary>
static class Ordering
{
    /// <summary>Completed orders stay for good. Of the others only so many are kept, or anybody could fill the disk with them.</summary>
    const int MostUnfinished = 20;

    /// <summary>Nothing in it can be mistaken when it is read out to the help desk.</summary>
    const string Letters = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";

    public static OwnedCard PrintableCopy(this PlayerState player, string id) =>
        player.Cards.Find(copy => copy.Id == id) is { Printable: true } found ? found : throw new Refusal(ErrorCodes.CopyNotPrintable);

    public static PrintOrder PrintOrder(this PlayerState player, string id) =>
        player.PrintOrders.Find(order => order.Id == id) ?? throw new Refusal(ErrorCodes.OrderUnknown);

    public static (PlayerState State, PrintOrder Order) Order(this PlayerState player, Quote quote, DateTimeOffset now, string? language)
    {
        if (quote.ItemPrice < Printing.MinimumOrder)
            throw new Refusal(ErrorCodes.OrderTooSmall);
        if (quote.Country is "")
            throw new Refusal(ErrorCodes.RequestInvalid);
        var order = new PrintOrder($"FM-{RandomNumberGenerator.GetString(Letters, 8)}", now, quote, PrintOrderState.Created)
        {
            Language = Words.Spoken(language), IsUnseen = true,
        };
        var forgotten = player.PrintOrders.Where(old => old.State != PrintOrderState.Completed).SkipLast(MostUnfinished - 1);
        return (player with { PrintOrders = player.PrintOrders.RemoveRange(forgotten).Add(order) }, order);
    }

    public static PlayerState SeeOrder(this PlayerState player, string id) =>
        player.PrintOrders.Find(order => order.Id == id) is { IsUnseen: true } order ? player.With(order with { IsUnseen = false }) : player;

    /// <summary>Only the first answer on the checkout page counts.</summary>
    public static PlayerState Decide(this PlayerState player, string id, bool isApproved) =>
        player.PrintOrders.Find(order => order.Id == id) is { State: PrintOrderState.Created } open
            ? player.With(isApproved ? open with { State = PrintOrderState.Approved } : open.Failed(ErrorCodes.PaymentDeclined))
            : player;

    /// <summary>Completes the order and makes its copies unprintable, in one change.</summary>
    public static PlayerState Confirm(this PlayerState player, string id)
    {
        var order = player.PrintOrder(id);
        if (order.State == PrintOrderState.Completed)
            return player;
        if (order.State != PrintOrderState.Approved)
            throw new Refusal(order.Failure ?? ErrorCodes.OrderNotApproved);
        var cards = player.Cards;
        foreach (var copy in order.Quote.Copies.Select(ordered => player.PrintableCopy(ordered.Id)))
            cards = cards.Replace(copy, copy with { Printable = false });
        return player.With(order with { State = PrintOrderState.Completed }) with { Cards = cards };
    }

    public static PlayerState FailDuePrintOrders(this PlayerState player, DateTimeOffset now) => player.PrintOrders
        .Where(order => order.IsOpen && order.ExpiresAt <= now)
        .Aggregate(player, (state, order) => state.With(order.Failed(ErrorCodes.OrderExpired)));

    static PlayerState With(this PlayerState player, PrintOrder order) =>
        player with { PrintOrders = player.PrintOrders.SetItem(player.PrintOrders.FindIndex(old => old.Id == order.Id), order) };
}

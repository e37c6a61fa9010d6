/*
 * Damages one field at a time in a complete state message and checks that the other parts of the
 * player's state still arrive. Breakages walks the message and yields a path and a damaging action
 * for each field it reaches; the test applies each action to a fresh clone and sends that through
 * the tap. Parts maps the names of the top-level fields to the observables where they come out, so
 * the first name in a path tells which part may be missing. Afterwards the log and a real profile
 * change show that the stream has survived.
 */
using Autofac;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Tests.Network;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Google.Protobuf.WellKnownTypes;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>One part that can't be read must not keep the player from all others.</summary>
public sealed class SnapshotTests
{
    /// <summary>Where each part of a message arrives.</summary>
    static readonly Dictionary<string, Func<IFrontendService, IObservable<object?>>> Parts = new()
    {
        ["decks"] = state => state.OnDecksChanged,
        ["profile"] = state => state.OnProfileChanged,
        ["free_pack_status"] = state => System.Reactive.Linq.Observable.Select(state.OnFreePackTimeChanged, time => (object?)time),
        ["challenges"] = state => state.OnChallengesChanged,
        ["challenge_events"] = state => state.OnChallengeEventChanged,
        ["cosmetics"] = state => state.OnCosmeticsChanged,
        ["wallet"] = state => state.OnWalletChanged,
        ["store"] = state => state.OnStoreItemsChanged,
        ["printing"] = state => state.OnPrintingSummaryChanged,
        ["transfer_list"] = state => state.OnTransferListChanged,
        ["active_sell_orders"] = state => state.OnActiveSellOrdersChanged,
        ["academy"] = state => state.AcademyStagesChanged,
        ["card_release_pricing"] = state => state.OnCardTierPricingChanged,
        ["account_connections"] = state => state.OnAccountConnectionsChanged,
        ["competition_events"] = state => state.OnCompetitionStatusChanged,
        ["ad_pack_status"] = state => state.OnAdPackStatusChanged,
        ["seasons"] = state => state.OnSeasonsChanged,
        ["card_collection"] = state => state.OnCollectionStatusChanged,
    };

    [Fact]
    public void A_broken_field_costs_only_its_own_part()
    {
        // The tap wraps the real API instead of replacing it, so real messages still flow and the
        // test can add its own. It also makes the cast below possible.
        using var online = new OnlineGame(replace: services => services.RegisterDecorator<MessageTap, IFrontendApi>());
        online.Play();
        var tap = (MessageTap)online.Get<IFrontendApi>();
        var whole = tap.Whole!.Clone();
        // Breakages can only go into a list that has an item, so an order is added to have its
        // fields damaged as well.
        whole.ActiveSellOrders.Orders.Add(
            new ActiveSellOrders.Types.ActiveSellOrder { SellOrderId = "order", ExpiresAt = Timestamp.FromDateTime(DateTime.UtcNow) });

        var arrived = new HashSet<string>();
        foreach (var (name, part) in Parts)
            part(online.Get<IFrontendService>()).Subscribe(_ => arrived.Add(name));

        // The actions hold no reference to the message they will damage; they look up their target
        // in whatever clone they are given.
        var broken = Breakages(whole, []).ToArray();
        // Guards against a walk that finds next to nothing, with which the loop below would pass
        // without testing much.
        Assert.InRange(broken.Length, 200, 2000);
        foreach (var (path, damage) in broken)
        {
            var message = whole.Clone();
            damage(message);
            // Forgets what came with the subscriptions or the previous message, so that only this
            // message counts.
            arrived.Clear();
            tap.Messages.OnNext(message);
            // The damaged part itself is excused. For damage anywhere below "store", path[0] is
            // "store", and all other parts must have arrived.
            var missing = Parts.Keys.Except(arrived).Where(name => name != path[0]);
            Assert.True(!missing.Any(), $"Without {string.Join('.', path)}, these did not arrive: {string.Join(", ", missing)}");
        }

        // What is handed on as it came can be read by everybody.
        tap.Messages.OnNext(new() { AdPackStatus = new() { OpenableFrom = new() { Seconds = long.MaxValue } } });
        // There is no assertion because ToDateTime throws by itself on a timestamp out of range.
        // The time must have been removed or made readable before it was handed on.
        online.Game.Now(state => state.OnAdPackStatusChanged)!.OpenableFrom?.ToDateTime();

        // What was left out is told, and the stream goes on.
        Assert.Contains(online.Game.Log.Errors, error => error.Contains("OpenableFrom", StringComparison.Ordinal));
        Assert.Contains(online.Game.Log.Errors, error => error.Contains("ActiveSellOrder left out", StringComparison.Ordinal));
        online.Game.First(online.Get<IProfileApi>().SetDisplayName("Still Here"));
        // The new name comes back over the same stream, so it can only show up if no broken
        // message has ended it.
        online.Game.StepUntil(() => online.Game.Now(state => state.OnProfileChanged)?.DisplayName == "Still Here");
    }

    /// <summary>Every field of the message, missing and with a senseless value; of lists, the first item.</summary>
    static IEnumerable<(string[] Path, Action<IMessage> Damage)> Breakages(IMessage message, string[] above)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            string[] path = [.. above, field.Name];
            // A cleared field is tried for all types, also for lists, maps and whole messages.
            yield return (path, owner => field.Accessor.Clear(owner));
            if (!field.IsRepeated && Senseless(field) is { } value)
                yield return (path, owner => field.Accessor.SetValue(owner, value));
            // Only messages have fields of their own to go into. Maps are cleared as a whole and
            // not entered.
            if (field.IsMap || field.FieldType != FieldType.Message)
                continue;
            // Finds the nested message inside a given owner at the time of the damage. Holding on
            // to the one seen during the walk would damage the template instead of the clone.
            Func<IMessage, IMessage?> below = field.IsRepeated
                ? owner => ((System.Collections.IList)field.Accessor.GetValue(owner)) is { Count: > 0 } items ? (IMessage)items[0]! : null
                : owner => (IMessage?)field.Accessor.GetValue(owner);
            // Following values rather than types ends the walk even where a message type contains
            // itself. Each level wraps the action of the one below: for a.b.c the outer steps
            // fetch a and then b, and the innermost damages c. The clone has the same shape as the
            // walked message, so below finds something there too.
            if (below(message) is { } inner)
                foreach (var (place, damage) in Breakages(inner, path))
                    yield return (place, owner => damage(below(owner)!));
        }
    }

    /// <summary>
    /// Gives a value that fits the field's type but makes no sense as content. Types without an
    /// entry, messages among them, give null and are only cleared.
    /// </summary>
    static object? Senseless(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 => int.MinValue,
        FieldType.Int64 => long.MaxValue,
        FieldType.Float => float.NaN,
        FieldType.String => "\0<color=\uffff",
        FieldType.Enum => 77,
        _ => null,
    };
}

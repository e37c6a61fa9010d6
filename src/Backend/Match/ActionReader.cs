/*
 * Turns the loosely typed payload of a client into a MatchAction. Read chooses by the type field,
 * ReadMove and ReadPick gather what their kinds of action need, and the small helpers at the end
 * return null for a field that is missing or of the wrong kind. That null travels up, so an
 * incomplete payload gives no action instead of an exception.
 */
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Match;

/// <summary>Reads what a client sends as an action. Whether it is legal is for the rules to say.</summary>
public static class ActionReader
{
    /// <summary>The action and the request that it answers, or null when the payload says nothing that a player can do.</summary>
    public static (string? RequestId, MatchAction Action)? Read(Value? payload)
    {
        if (payload?.StructValue is not { } keys)
            return null;
        var action = Text(keys, "type") switch
        {
            "concede" => new Concede(),
            "chooseAction" => ReadMove(keys),
            "discardCard" => Number(keys, "card") is { } card ? new DiscardCard(card) : null,
            "pickActiveCards" => ReadPick(keys, RequestKind.PickActiveCards),
            "pickCardsFromSelection" => ReadPick(keys, RequestKind.PickCardsFromSelection),
            _ => null,
        };
        var id = Text(keys, "id");
        // Only conceding works without a request id: a "chooseAction" with "yield" but no id gives
        // null.
        return action is null || id is null && action is not Concede ? null : (id, action);
    }

    /// <summary>
    /// A case whose guard fails falls through to the last one: "placeCard" without a position gives
    /// null.
    /// </summary>
    static MatchAction? ReadMove(Struct keys) => (Text(keys, "actionType"), Number(keys, "card"), Number(keys, "target")) switch
    {
        ("placeCard", { } card, _) when Slot(keys) is { } slot => new PlaceCard(card, slot),
        ("moveCard", { } card, _) when Slot(keys) is { } slot => new MoveCard(card, slot),
        ("placeGoalkeeper", { } card, _) => new PlaceGoalkeeper(card),
        ("passBall", _, { } target) => new PassBall(target),
        ("skillBoost", _, { } target) when Number(keys, "duplicate") is { } duplicate => new BoostSkill(target, duplicate),
        ("activateAbility", { } card, _) when Text(keys, "abilityId") is { } ability => new ActivateAbility(card, ability),
        ("yield", _, _) => new Yield(),
        _ => null,
    };

    static PickCards? ReadPick(Struct keys, RequestKind kind)
    {
        if (Member(keys, "cards")?.ListValue is not { } list)
            return null;
        var cards = new List<CardReference>();
        foreach (var value in list.Values)
        {
            // One bad entry drops the whole pick instead of shortening it; an empty list gives a
            // pick of no cards.
            if (value.StructValue is not { } card || Number(card, "team") is not { } team || Number(card, "card") is not { } index)
                return null;
            cards.Add(new(team, index));
        }
        return new(kind, [.. cards]);
    }

    /// <summary>A slot outside the pitch is -1, which no rule accepts.</summary>
    static int? Slot(Struct keys) =>
        Member(keys, "position")?.StructValue is { } position && Number(position, "x") is { } x && Number(position, "y") is { } y
            ? Pitch.Slot(x, y)
            : null;

    static Value? Member(Struct keys, string name) => keys.Fields.TryGetValue(name, out var value) ? value : null;

    /// <summary>
    /// The kind is checked first because StringValue is empty, not null, for a value of another
    /// kind.
    /// </summary>
    static string? Text(Struct keys, string name) =>
        Member(keys, name) is { KindCase: Value.KindOneofCase.StringValue } value ? value.StringValue : null;

    /// <summary>
    /// Only whole numbers within the range of int pass: 3.0 gives 3, while 2.5 is cut to 2, differs
    /// and gives null.
    /// </summary>
    static int? Number(Struct keys, string name) =>
        Member(keys, name) is { KindCase: Value.KindOneofCase.NumberValue, NumberValue: var number } && number == (int)number
            ? (int)number
            : null;
}

/*
 * Builds the protobuf structs that GRPCClientV2 sends as actions. The public methods name the
 * members of each action; Choose adds the kind of action, Answer the request's id and type, and Of
 * writes them all into one struct. Conceding goes straight to Of.
 */
using Fieldmark.Client.MatchState.Document;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>What the player does, in the words of the match server. Every answer names the request that it belongs to.</summary>
public static class ActionPayload
{
    public static Struct DiscardCard(string id, int card) => Answer(id, InputRequired.DiscardCard, ("card", Number(card)));

    public static Struct ActivateAbility(string id, int card, string abilityId) =>
        Choose(id, "activateAbility", ("card", Number(card)), ("abilityId", Value.ForString(abilityId)));

    public static Struct MoveCard(string id, int card, Position position) =>
        Choose(id, "moveCard", ("card", Number(card)), ("position", Slot(position)));

    public static Struct PassBall(string id, int target) => Choose(id, "passBall", ("target", Number(target)));

    public static Struct PlaceCard(string id, int card, Position position) =>
        Choose(id, "placeCard", ("card", Number(card)), ("position", Slot(position)));

    public static Struct PlaceGoalkeeper(string id, int card) => Choose(id, "placeGoalkeeper", ("card", Number(card)));

    /// <summary>
    /// Both are card indexes, so swapped arguments would go unnoticed here: the card that gets the
    /// boost comes first, the one spent on it second.
    /// </summary>
    public static Struct SkillBoost(string id, int target, int duplicate) =>
        Choose(id, "skillBoost", ("target", Number(target)), ("duplicate", Number(duplicate)));

    public static Struct Yield(string id) => Choose(id, "yield");

    public static Struct PickActiveCards(string id, IEnumerable<CardReference> cards) =>
        Answer(id, InputRequired.PickActiveCards, ("cards", Cards(cards)));

    public static Struct PickSelectionCards(string id, IEnumerable<CardReference> cards) =>
        Answer(id, InputRequired.PickCardsFromSelection, ("cards", Cards(cards)));

    /// <summary>
    /// Conceding answers no request, so it carries no id. It still needs a type, which GRPCClientV2
    /// reads when it logs a failure.
    /// </summary>
    public static Struct Concede() => Of([("type", Value.ForString("concede"))]);

    /// <summary>
    /// Yield with id "7" ends up with three members: id "7", the type for choosing an action, and
    /// actionType "yield".
    /// </summary>
    static Struct Choose(string id, string actionType, params ReadOnlySpan<(string, Value)> rest) =>
        Answer(id, InputRequired.ChooseAction, [("actionType", Value.ForString(actionType)), .. rest]);

    static Struct Answer(string id, string type, params ReadOnlySpan<(string, Value)> rest) =>
        Of([("id", Value.ForString(id)), ("type", Value.ForString(type)), .. rest]);

    /// <summary>
    /// Names have to differ, since Add throws on a name that is already there. An action's own
    /// members therefore can't be called id, type or actionType.
    /// </summary>
    static Struct Of(ReadOnlySpan<(string Name, Value Value)> members)
    {
        var payload = new Struct();
        foreach (var (name, value) in members)
            payload.Fields.Add(name, value);
        return payload;
    }

    /// <summary>
    /// Protobuf values hold numbers as doubles, which represent every int exactly.
    /// </summary>
    static Value Number(int number) => Value.ForNumber(number);

    static Value Slot(Position position) => Value.ForStruct(Of([("x", Number(position.X)), ("y", Number(position.Y))]));

    /// <summary>
    /// Keeps the order of the cards; an empty sequence gives an empty list, not a missing member.
    /// </summary>
    static Value Cards(IEnumerable<CardReference> cards) =>
        Value.ForList([.. cards.Select(card => Value.ForStruct(Of([("team", Number(card.Team)), ("card", Number(card.Card))])))]);
}

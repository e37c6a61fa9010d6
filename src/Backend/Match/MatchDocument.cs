/*
 * Turns a MatchState into a tree of DocumentObject, which can be compared cheaply and written as
 * protobuf values. Control starts in Of, which asks a helper for each larger member; Team writes a
 * side, and Request leads through Choice to the moves that a player may make. Faces holds what
 * depends on the setup alone and must be in match.Setup before Of is called; Team copies its
 * resting cards and replaces those on the pitch. Parts that recur come from static tables, so that
 * AreEqual can stop at an equal reference, and ToValue returns the ready value of those made with
 * Shared.
 */
using Fieldmark.Backend.World;
using System.Globalization;
using static Fieldmark.Backend.Match.DocumentObject;

namespace Fieldmark.Backend.Match;

/// <summary>
/// Writes a match as the document that its players see. The decks are in rising order, so that nobody learns what comes next.
/// </summary>
public static class MatchDocument
{
    /// <summary>
    /// Indexed by slot, so a slot outside 0 to Pitch.Slots - 1 throws. These must be initialized
    /// before FreePlaces, which is built from them, and static fields are initialized in the order
    /// of the text.
    /// </summary>
    static readonly DocumentObject[] Positions =
        [.. Enumerable.Range(0, Pitch.Slots)
            .Select(slot => new DocumentObject(("x", Number(Pitch.Column(slot))), ("y", Number(slot % Pitch.Rows))).Shared())];
    /// <summary>
    /// The answer for placing a card where none lies: the position with an empty list of removed
    /// cards. ChooseAction takes an occupied slot's entry from Place instead, since that names the
    /// card there.
    /// </summary>
    static readonly DocumentObject[] FreePlaces = Array.ConvertAll(Positions, position => Place(position).Shared());
    /// <summary>
    /// The bound is exclusive, so the table covers 0 to 15 for both numbers. Stat compares them as
    /// unsigned, which turns a negative number into a huge one; it then gets an object of its own
    /// instead of a wrong place in the table.
    /// </summary>
    const int MostCommonStat = 16;
    /// <summary>
    /// The place is value * 16 + printed, and the division and remainder here undo that: place 50
    /// holds value 3 and printed 2. Stat must compute the place in the same way.
    /// </summary>
    static readonly DocumentObject[] Stats =
        [.. Enumerable.Range(0, MostCommonStat * MostCommonStat).Select(stat => NewStat(stat / MostCommonStat, stat % MostCommonStat))];
    /// <summary>
    /// Stands for an object without members wherever one is due: no abilities, no possible moves of
    /// a kind, or the request of a computer.
    /// </summary>
    static readonly DocumentObject Empty = new DocumentObject().Shared();
    /// <summary>
    /// Both members are there and null. As the object itself isn't null, Of keeps "ftue" even when
    /// there is no cue.
    /// </summary>
    static readonly DocumentObject NoCue = new(("stage", null), ("payload", null));

    /// <param name="moments">What this document tells besides, and no later one.</param>
    public static DocumentObject Of(MatchState match, IEnumerable<(string Name, object? Value)> moments)
    {
        var hidesEnergy = Bool(match.Setup.HidesEnergy);
        // A helper that returns null, as Phase, Period, Request and Result can, makes its member
        // disappear below. That holds for this level alone: a null inside a nested object, such as
        // a side's deadline, is written as null.
        List<(string Name, object? Value)> members =
        [
            ("setupFinished", Bool(match.SetupFinished)),
            ("canSurrender", Bool(match.CanSurrender)),
            ("turnNumber", Number(match.Turn)),
            ("maxTurns", Number(MatchRules.Turns)),
            ("extraTimeNow", Bool(match.ExtraTime)),
            ("fieldPosition", Number(match.FieldPosition)),
            ("fieldHalfLength", Number(MatchRules.FieldHalfLength)),
            ("maxGoals", Number(match.MaxGoals)),
            ("skillFlipNoMatchPenalty", Bool(true)),
            ("hidePhaseUI", hidesEnergy),
            ("hideEnergyUI", hidesEnergy),
            ("hideScoreUI", Bool(false)),
            ("ftue", Cue(match.Cue)),
            ("ball", Ball(match.Ball)),
            ("gameContext", match.Setup.Faces.Context),
            ("characterData", match.Setup.Faces.Characters),
            ("teams", new object?[] { Team(match, 0), Team(match, 1) }),
            ("extraTurns", Number(MatchRules.TurnsOfExtraTime)),
            ("phase", Phase(match.Phase)),
            ("halfTimeState", Period(match.Period)),
            ("inputRequired", Request(match)),
            ("endState", Result(match)),
        ];
        // A member that has nothing to say is left out.
        members.RemoveAll(member => member.Value is null);
        // Added after the nulls are removed, so a moment whose value is null stays in the
        // document. A moment must not have the name of a member above, because ToValue adds names
        // to a map that throws on a second one.
        members.AddRange(moments);
        return new([.. members]);
    }

    /// <summary>Every card has five of these, and few different ones.</summary>
    static DocumentObject Stat(int value, int printed) =>
        (uint)value < MostCommonStat && (uint)printed < MostCommonStat ? Stats[value * MostCommonStat + printed] : NewStat(value, printed);

    /// <summary>
    /// Fills the table as well, so it can't look there: Stats is still null while its own
    /// initializer runs.
    /// </summary>
    static DocumentObject NewStat(int value, int printed) => new(("value", Number(value)), ("baseValue", Number(printed)));

    static DocumentObject Ball(Ball ball) =>
        new(("team", Number(ball.Team)), ("position", Positions[ball.Slot]), ("movementType", Text(ball.Movement)));

    /// <summary>
    /// A cue without a team has a null payload. With a team it points to a card, or to a slot when
    /// the card is negative: team 0, card 10 gives cardIndex 10, while team 0, card -1, slot 3
    /// gives the position of slot 3. The slot must be valid in that last case.
    /// </summary>
    static DocumentObject Cue(Cue? cue) => cue is null ? NoCue : new(
        ("stage", cue.Stage),
        ("payload", cue.Team < 0 ? null : new DocumentObject(
            ("teamIndex", Number(cue.Team)),
            cue.Card >= 0 ? ("cardIndex", Number(cue.Card)) : ("position", Positions[cue.Slot]))));

    static DocumentObject Team(MatchState match, int team)
    {
        var side = match.Teams[team];
        // One pair per column, the card in row 0 before the card in row 1. An empty slot keeps its
        // negative number, so that the pairs are always complete.
        var columns = new object?[Pitch.Columns];
        for (var column = 0; column < Pitch.Columns; column++)
            columns[column] = new[] { Number(side.Slots[Pitch.Slot(column, 0)]), Number(side.Slots[Pitch.Slot(column, 1)]) };
        // The row belongs to Faces and serves every document of the match. Without the copy, the
        // state of a card on the pitch would be written into documents made earlier and would
        // remain after the card has left. The copy is shallow, so resting cards are still the same
        // objects.
        var cards = (object?[])match.Setup.Faces.Cards[team].Clone();
        for (var slot = 0; slot < Pitch.Slots; slot++)
            if (side.Slots[slot] >= 0)
                cards[side.Slots[slot]] = Card(match, team, slot);
        // There he helps the defence, from the hand as well.
        if (match.IsOnOwnLine(team))
            cards[MatchRules.Goalkeeper] = Card(match, team, -1);
        // Who has just answered sees his time go on until the next request: the client takes the old one away at once.
        var deadline = match.Request is { } request && request.Team == team ? request.Deadline : null;
        // Hand, deck, discard pile and activeCards name cards by their index in "cards". Order
        // sorts into a new list, so the match's own deck keeps its order. Duration and deadline
        // are null together, for a side that isn't asked or has no time limit.
        return new(
            ("goals", Number(side.Goals)),
            ("maxGoals", Number(match.MaxGoals)),
            ("energy", Number(side.Energy)),
            ("strikes", Number(side.Strikes)),
            ("strikeLimit", Number(MatchRules.StrikeLimit)),
            ("maxHandSize", Number(MatchRules.HandLimit)),
            ("duration", deadline is null ? null : Number(MatchRules.AnswerSeconds)),
            ("deadline", deadline is { } end ? Number(end) : null),
            ("activeGoalkeeper", Number(side.Goalkeeper)),
            ("activeCards", columns),
            ("hand", Numbers(side.Hand)),
            ("deck", Numbers([.. side.Deck.Order()])),
            ("discardPile", Numbers(side.DiscardPile)),
            ("forceDiscardedState", CardEvent(side.ForcedDiscard)),
            ("skipDiscardedAnimationState", CardEvent(side.SilentDiscard)),
            ("cards", cards));
    }

    static DocumentObject? CardEvent(CardEvent? discard) => discard is null ? null : CardEvent(discard.Id, discard.Card);

    /// <summary>
    /// Also writes a skill boost, with the id of the boost and the card that was spent on it.
    /// </summary>
    static DocumentObject CardEvent(string id, int card) => new(("id", id), ("card", Number(card)));

    /// <summary>A card on the pitch; slot -1 is the goalkeeper.</summary>
    static DocumentObject Card(MatchState match, int team, int slot)
    {
        var card = slot < 0 ? MatchRules.Goalkeeper : match.Teams[team].Slots[slot];
        var state = match.Teams[team].Cards[card];
        var face = match.Card(team, card);
        // A stunned card gets one more entry, at the end, which the loop below leaves free.
        var abilities = new (string, object?)[face.Abilities.Length + (state.Stunned ? 1 : 0)];
        // Bit i of Used belongs to the ability at place i of face.Abilities, a list without Fast.
        // The shift binds tighter than the &, so for i = 1 the mask is 2.
        for (var i = 0; i < face.Abilities.Length; i++)
            abilities[i] = AbilityState(face.Abilities[i], (state.Used & 1 << i) != 0, Activity(match, team, card, i));
        if (state.Stunned)
            abilities[^1] = ("STUNNED", AbilityState("stunned", 0, false, "active"));
        // The goalkeeper's attack is the printed one. His defence is printed too while he isn't on
        // the pitch; afterwards CardValues works it out, with -1 as his slot.
        return Card(
            team, card, face, state.Exhaustion,
            state.BoostId is { } boost ? CardEvent(boost, state.BoostCard) : null,
            slot < 0 ? face.Printed.Attack : CardValues.Attack(match, team, slot),
            slot < 0 && match.Teams[team].Goalkeeper < 0 ? face.Printed.Defence : CardValues.Defence(match, team, slot),
            abilities);
    }

    /// <summary>
    /// The shape of a card, shared by those on the pitch and those that Resting writes. Attack and
    /// defence set the present value beside the printed one; cost and skill have the printed one
    /// twice. A boosted card flips 2 skills against a base of 1.
    /// </summary>
    static DocumentObject Card(
        int team, int card, MatchCard face, int exhaustion, DocumentObject? boost, int attack, int defence,
        (string, object?)[] abilities) => new(
        ("id", face.Printed.Id),
        ("uid", string.Create(CultureInfo.InvariantCulture, $"{team}:{card}")),
        ("exhaustion", Number(exhaustion)),
        ("skillBoost", boost),
        ("cost", Stat(face.Printed.Cost, face.Printed.Cost)),
        ("attack", Stat(attack, face.Printed.Attack)),
        ("defence", Stat(defence, face.Printed.Defence)),
        ("skill", Stat(face.Printed.Skill, face.Printed.Skill)),
        ("skillFlips", Stat(boost is null ? 1 : 2, 1)),
        ("abilities", abilities.Length == 0 ? Empty : new DocumentObject(abilities)));

    /// <summary>
    /// The ability's id becomes the member's name, so two abilities of one card must not have the
    /// same id: ToValue would throw on the second.
    /// </summary>
    static (string, object?) AbilityState(CardAbility ability, bool used, string activity) =>
        (ability.Id, AbilityState(Text(ability.Kind), MatchCard.CostOf(ability), used, activity));

    static DocumentObject AbilityState(string type, int cost, bool used, string activity) =>
        new(("type", type), ("cost", Number(cost)), ("exhaust", Bool(false)), ("used", Bool(used)), ("activeType", activity));

    /// <summary>Ready while it can still take effect, active while it does.</summary>
    static string Activity(MatchState match, int team, int card, int ability)
    {
        var used = (match.Teams[team].Cards[card].Used & 1 << ability) != 0;
        // The arm for a used FirstTouch has to precede the one that lists FirstTouch again, which
        // calls whatever is used inactive. So a used FirstTouch is active, a used Stun inactive,
        // and both are ready before. Kinds without an arm of their own are left to CardValues.
        return match.Card(team, card).Abilities[ability].Kind switch
        {
            CardAbilityKind.Deploy or CardAbilityKind.Playmaker or CardAbilityKind.Revitalizer => "inactive",
            CardAbilityKind.FirstTouch when used => "active",
            CardAbilityKind.Stun or CardAbilityKind.Boost or CardAbilityKind.FirstTouch or CardAbilityKind.TikiTaka
                or CardAbilityKind.Resilience => used ? "inactive" : "ready",
            CardAbilityKind.Champion => "ready",
            CardAbilityKind.Shotblocker => match.IsOnOwnLine(team) ? "active" : "ready",
            var lasting => CardValues.IsAtWork(match, team, card, lasting) ? "active" : "inactive",
        };
    }

    /// <summary>
    /// The limit of one action is written in the fast phase; in the other the member stays, with
    /// null.
    /// </summary>
    static DocumentObject? Phase(Phase? phase) => phase is null ? null : new(
        ("id", phase.Id),
        ("phase", phase.Fast ? "fast" : "positioning"),
        ("team", Number(phase.Team)),
        ("canPlayGoalkeeper", Bool(phase.CanPlayGoalkeeper)),
        ("actionLimit", phase.Fast ? Number(1) : null));

    static DocumentObject? Period(PeriodEvent? period) =>
        period is null ? null : new(("id", period.Id), ("type", Text(period.Period)));

    /// <summary>What the computer may do is nobody's business, but that it has its turn is shown.</summary>
    static DocumentObject? Request(MatchState match) => match.Request is not { } request ? null : new(
        ("id", request.Id),
        ("teamIndex", Number(request.Team)),
        ("type", Text(request.Kind)),
        ("payload", match.Setup.Teams[request.Team].Computer is null ? Choice(match, request) : Empty),
        ("deadline", request.Deadline is { } deadline ? Number(deadline) : null),
        ("duration", request.Deadline is null ? null : Number(MatchRules.AnswerSeconds)));

    /// <summary>
    /// Moves are looked for first, whatever the kind of the request. A discard lists bare card
    /// numbers, as the request already names the team; other picks give the team with each card,
    /// because they can concern either side.
    /// </summary>
    static DocumentObject Choice(MatchState match, Request request) => request switch
    {
        { Moves: { } moves } => ChooseAction(match, request.Team, moves),
        { Kind: RequestKind.DiscardCard } => new(
            ("cards", Numbers([.. request.Cards.Select(card => card.Card)])),
            ("optional", Bool(request.Optional)),
            ("remaining", Number(request.Count))),
        _ => new(
            ("num", Number(request.Count)),
            ("cards", request.Cards.Select(card => new DocumentObject(("team", Number(card.Team)), ("card", Number(card.Card)))).ToArray()),
            ("optional", Bool(request.Optional))),
    };

    static DocumentObject ChooseAction(MatchState match, int team, Moves moves)
    {
        var slots = match.Teams[team].Slots;
        // Abilities, Steps, Places and Boosts hold one set of bits per card, while Receivers and
        // Goalkeepers are a single set each. Placing on an occupied slot replaces the card there:
        // if slot 2 holds card 3, its entry has the position of slot 2 and removedCards with 3.
        return new(
            ("possibleAbilities", PerCard(moves.Abilities, (card, ability) => match.Card(team, card).Abilities[ability].Id)),
            ("possibleMoves", PerCard(moves.Steps, (_, slot) => Positions[slot])),
            ("validReceivers", Numbers(Pitch.Members(moves.Receivers))),
            ("possibleDeployment", PerCard(moves.Places, (_, slot) =>
                slots[slot] < 0 ? FreePlaces[slot] : Place(Positions[slot], Number(slots[slot])))),
            ("goalkeepersToPlace", Numbers(Pitch.Members(moves.Goalkeepers))),
            ("possibleSkillBoosts", PerCard(moves.Boosts, (_, target) => Number(target))),
            ("canYield", Bool(moves.CanYield)));
    }

    /// <summary>
    /// Without further arguments the list of removed cards is empty, not null, which is how a free
    /// slot is written.
    /// </summary>
    static DocumentObject Place(DocumentObject position, params object?[] removed) => new(("slot", position), ("removedCards", removed));

    /// <summary>
    /// Makes an object whose member names are card numbers. A card with an empty set is left out:
    /// the sets 0, 10, 0 give the one member "1", with what the function makes of bits 1 and 3.
    /// </summary>
    static DocumentObject PerCard(int[] sets, Func<int, int, object> member)
    {
        var lists = new List<(string, object?)>();
        for (var card = 0; card < sets.Length; card++)
            if (sets[card] != 0)
                lists.Add((
                    card.ToString(CultureInfo.InvariantCulture),
                    Array.ConvertAll(Pitch.Members(sets[card]), value => member(card, value))));
        return lists.Count == 0 ? Empty : new([.. lists]);
    }

    static DocumentObject? Result(MatchState match) => match.Result is not { } result ? null : new(
        ("winningTeam", Number(result.WinningTeam)),
        ("conceded", Bool(result.Conceded)),
        ("inNewWeek", Bool(result.InNewWeek)),
        ("teams", match.Teams.Select(side => new DocumentObject(("goals", Number(side.Goals)))).ToArray()));

    /// <summary>
    /// Takes the bits of MatchCard.Skills, where bit n is the CardSkill with the number n. A bit
    /// that belongs to no CardSkill makes Text throw.
    /// </summary>
    public static object?[] SkillNames(int skills) => Array.ConvertAll(Pitch.Members(skills), skill => Text((CardSkill)skill));

    /// <summary>The name of an enumeration's value as the document writes it.</summary>
    public static string Text<T>(T value) where T : struct, Enum =>
        Texts<T>.Names.TryGetValue(value, out var name) ? name : throw new ArgumentOutOfRangeException(nameof(value));

    /// <summary>
    /// Being generic, it keeps a separate table for each enumeration, filled when that enumeration
    /// is first asked for. Text then needs a lookup and no new string.
    /// </summary>
    static class Texts<T> where T : struct, Enum
    {
        /// <summary>
        /// By default the first letter alone becomes small, so FirstTouch is written as firstTouch;
        /// a Period is made small throughout. Stun and Boost get the same text, so it can't be
        /// turned back into a kind. An enumeration with two names for one number would fail here,
        /// as ToDictionary refuses a key twice.
        /// </summary>
        public static readonly Dictionary<T, string> Names = Enum.GetValues<T>().ToDictionary(value => value, value => value switch
        {
            CardAbilityKind.Stun or CardAbilityKind.Boost => "activate",
            CardAbilityKind.LongBall => "longball",
            Match.Period period => period.ToString().ToLowerInvariant(),
            _ => char.ToLowerInvariant(value.ToString()[0]) + value.ToString()[1..],
        });
    }

    /// <summary>The parts of the document that stay the same through the whole match, written once.</summary>
    public sealed class Faces
    {
        public DocumentObject Context { get; }
        public DocumentObject Characters { get; }

        /// <summary>Every card as it is in the deck, in a hand and on the discard pile.</summary>
        public object?[][] Cards { get; }

        /// <summary>
        /// Both arguments must list the teams in the same order, as that index finds a team's row
        /// in Cards and goes into each card's uid.
        /// </summary>
        public Faces(IReadOnlyList<TeamSetup> teams, MatchCard[][] cards)
        {
            Context = new(("teamData", teams.Select(Player).ToArray()));
            // A card may occur several times among the decks, but its id names a member of
            // Characters, and a name may occur once. The first with an id stands for the others.
            MatchCard[] different = [.. cards.SelectMany(deck => deck).DistinctBy(card => card.Printed.Id)];
            Characters = new(Array.ConvertAll(different, Character));
            Cards = [.. cards.Select((deck, team) => deck.Select((face, card) => Resting(team, card, face)).ToArray<object?>())];
        }

        static DocumentObject Player(TeamSetup team)
        {
            var (name, look) = (("name", team.Name), ("customisation", Look(team.Customisation)));
            // Without a standing the member is missing altogether, not null.
            return team.Standing is { } standing ? new(name, look, ("competition", Competition(standing))) : new(name, look);
        }

        static DocumentObject Look(MatchCustomisation look) =>
            new(("avatar", look.Avatar), ("banner", look.Banner), ("ball", look.Ball), ("cardBack", look.CardBack));

        static DocumentObject Competition(MatchStanding standing) => new(
            ("currentLeague", Number(standing.League)),
            ("currentPoints", Number(standing.Points)),
            ("currentWins", Number(standing.Wins)),
            ("currentLoses", Number(standing.Losses)),
            ("currentDraws", Number(standing.Draws)),
            ("currentGoalDifference", Number(standing.GoalDifference)));

        static (string, object?) Character(MatchCard card) => (card.Printed.Id, new DocumentObject(
            ("skillTypes", SkillNames(card.Skills)),
            ("club", card.Printed.Club),
            ("fast", Bool(card.Fast)),
            ("position", Text(card.Printed.Position)),
            ("firstName", card.Printed.FirstName),
            ("secondName", card.Printed.SecondName)));

        /// <summary>
        /// Unboosted, without exhaustion, with printed values and every ability unused and
        /// inactive. A card that leaves the pitch is shown like this again, because Team no longer
        /// replaces its entry.
        /// </summary>
        static DocumentObject Resting(int team, int card, MatchCard face) => Card(
            team, card, face, 0, null, face.Printed.Attack, face.Printed.Defence,
            Array.ConvertAll(face.Abilities, ability => AbilityState(ability, false, "inactive")));
    }
}

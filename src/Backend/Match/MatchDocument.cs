using Fieldmark.Backend.World;
using System.Globalization;

namespace Fieldmark.Backend.Match;

/// <summary>
/// Writes a match as the document that its players see. The decks are in rising order, so that nobody learns what comes next.
/// </summary>
public static class MatchDocument
{
    static readonly string[] PositionNames = ["x", "y"];
    static readonly string[] PlaceNames = ["slot", "removedCards"];
    static readonly string[] StatNames = ["value", "baseValue"];
    static readonly string[] BallNames = ["team", "position", "movementType"];
    static readonly string[] IdCardNames = ["id", "card"];
    static readonly string[] IdTypeNames = ["id", "type"];
    static readonly string[] ReferenceNames = ["team", "card"];
    static readonly string[] PickNames = ["num", "cards", "optional"];
    static readonly string[] DiscardNames = ["cards", "optional", "remaining"];
    static readonly string[] BannerNames = ["id", "type", "payload"];
    static readonly string[] AbilityNames = ["type", "cost", "exhaust", "used", "activeType"];
    static readonly string[] CardNames =
        ["id", "uid", "exhaustion", "skillBoost", "cost", "attack", "defence", "skill", "skillFlips", "abilities"];
    static readonly string[] TeamNames =
    [
        "goals", "maxGoals", "energy", "strikes", "strikeLimit", "maxHandSize", "duration", "deadline", "activeGoalkeeper", "activeCards",
        "hand", "deck", "discardPile", "forceDiscardedState", "skipDiscardedAnimationState", "cards",
    ];
    static readonly string[] RequestNames = ["id", "teamIndex", "type", "payload", "deadline", "duration"];
    static readonly string[] ChooseActionNames =
    [
        "possibleAbilities", "possibleMoves", "validReceivers", "possibleDeployment", "goalkeepersToPlace", "possibleSkillBoosts",
        "canYield",
    ];
    static readonly string[] RootNames =
    [
        "setupFinished", "canSurrender", "turnNumber", "maxTurns", "extraTimeNow", "fieldPosition", "fieldHalfLength", "maxGoals",
        "skillFlipNoMatchPenalty", "hidePhaseUI", "hideEnergyUI", "hideScoreUI", "ftue", "ball", "gameContext", "characterData", "teams",
        "extraTurns",
        "phase", "halfTimeState", "inputRequired", "possessionFlip", "banner", "attack", "activeAbility", "teamConceded", "endState",
    ];

    static readonly DocumentObject[] Positions =
        [.. Enumerable.Range(0, Pitch.Slots)
            .Select(slot => new DocumentObject(PositionNames, Number(Pitch.Column(slot)), Number(slot % Pitch.Rows)).Shared())];
    static readonly DocumentObject[] FreePlaces = Array.ConvertAll(Positions, position =>
        new DocumentObject(PlaceNames, position, Array.Empty<object?>()).Shared());
    const int MostCommonStat = 16;
    static readonly DocumentObject[] Stats =
        [.. Enumerable.Range(0, MostCommonStat * MostCommonStat).Select(stat => NewStat(stat / MostCommonStat, stat % MostCommonStat))];
    static readonly DocumentObject Empty = new DocumentObject([]).Shared();
    static readonly DocumentObject NoCue = new(["stage", "payload"], null, null);

    public static DocumentObject Of(MatchState match)
    {
        var setup = match.Setup;
        object?[] values =
        [
            Bool(match.SetupFinished), Bool(match.CanSurrender), Number(match.Turn), Number(MatchRules.Turns), Bool(match.ExtraTime),
            Number(match.FieldPosition), Number(MatchRules.FieldHalfLength), Number(match.MaxGoals),
            Bool(true), Bool(setup.HidesEnergy), Bool(setup.HidesEnergy), Bool(false), Cue(match.Cue),
            new DocumentObject(BallNames, Number(match.Ball.Team), Positions[match.Ball.Slot], Text(match.Ball.Movement)),
            setup.Faces.Context, setup.Faces.Characters, new object?[] { Team(match, 0), Team(match, 1) },
            Number(MatchRules.TurnsOfExtraTime),
            Phase(match.Phase), match.Period is { } period ? new DocumentObject(IdTypeNames, period.Id, Text(period.Period)) : null,
            Request(match), PossessionFlip(match.PossessionFlip), Banner(match), Duel(match.Duel), Ability(match.Ability),
            match.Conceded is { } conceded ? new DocumentObject(["id", "team"], conceded.Id, Number(conceded.Team)) : null,
            Result(match),
        ];
        // A member that has nothing to say is left out.
        var count = values.Count(value => value is not null);
        var (names, members) = (new string[count], new object?[count]);
        for (int i = 0, next = 0; i < values.Length; i++)
            if (values[i] is { } value)
                (names[next], members[next++]) = (RootNames[i], value);
        return new(names, members);
    }

    static object Number(long number) => DocumentObject.Number(number);

    static object Bool(bool value) => DocumentObject.Bool(value);

    /// <summary>Every card has five of these, and few different ones.</summary>
    static DocumentObject Stat(int value, int printed) =>
        (uint)value < MostCommonStat && (uint)printed < MostCommonStat ? Stats[value * MostCommonStat + printed] : NewStat(value, printed);

    static DocumentObject NewStat(int value, int printed) => new(StatNames, Number(value), Number(printed));

    static DocumentObject Cue(Cue? cue)
    {
        if (cue is null)
            return NoCue;
        var payload = cue.Team < 0 ? null
            : cue.Card >= 0 ? new DocumentObject(["teamIndex", "cardIndex"], Number(cue.Team), Number(cue.Card))
            : new DocumentObject(["teamIndex", "position"], Number(cue.Team), Positions[cue.Slot]);
        return new(["stage", "payload"], cue.Stage, payload);
    }

    static DocumentObject Team(MatchState match, int team)
    {
        var side = match.Teams[team];
        var columns = new object?[Pitch.Columns];
        for (var column = 0; column < Pitch.Columns; column++)
            columns[column] = new[] { Number(side.Slots[Pitch.Slot(column, 0)]), Number(side.Slots[Pitch.Slot(column, 1)]) };
        var cards = (object?[])match.Setup.Faces.Cards[team].Clone();
        for (var slot = 0; slot < Pitch.Slots; slot++)
            if (side.Slots[slot] >= 0)
                cards[side.Slots[slot]] = Card(match, team, slot);
        // There he helps the defence, from the hand as well.
        if (match.IsOnOwnLine(team))
            cards[MatchRules.Goalkeeper] = Card(match, team, -1);
        // Who has just answered sees his time go on until the next request: the client takes the old one away at once.
        var deadline = match.Request is { } request && request.Team == team ? request.Deadline : null;
        return new(
            TeamNames, Number(side.Goals), Number(match.MaxGoals), Number(side.Energy), Number(side.Strikes),
            Number(MatchRules.StrikeLimit), Number(MatchRules.HandLimit),
            deadline is null ? null : Number(MatchRules.AnswerSeconds), deadline is { } end ? Number(end) : null,
            Number(side.Goalkeeper), columns,
            DocumentObject.Numbers(side.Hand), DocumentObject.Numbers([.. side.Deck.Order()]), DocumentObject.Numbers(side.DiscardPile),
            CardEvent(side.ForcedDiscard), CardEvent(side.SilentDiscard), cards);
    }

    static DocumentObject? CardEvent(CardEvent? discard) => discard is null ? null : new(IdCardNames, discard.Id, Number(discard.Card));

    /// <summary>A card on the pitch; slot -1 is the goalkeeper.</summary>
    static DocumentObject Card(MatchState match, int team, int slot)
    {
        var card = slot < 0 ? MatchRules.Goalkeeper : match.Teams[team].Slots[slot];
        var state = match.Teams[team].Cards[card];
        var face = match.Card(team, card);
        var names = new List<string>();
        var abilities = new List<object?>();
        for (var i = 0; i < face.Abilities.Length; i++)
        {
            names.Add(face.Abilities[i].Id);
            abilities.Add(AbilityState(face.Abilities[i], (state.Used & 1 << i) != 0, Activity(match, team, card, i)));
        }
        if (state.Stunned)
        {
            names.Add("STUNNED");
            abilities.Add(new DocumentObject(AbilityNames, "stunned", Number(0), Bool(false), Bool(false), "active"));
        }
        return new(CardNames, face.Printed.Id, Uid(team, card), Number(state.Exhaustion),
            state.BoostId is null ? null : new DocumentObject(IdCardNames, state.BoostId, Number(state.BoostCard)),
            Stat(face.Printed.Cost, face.Printed.Cost),
            Stat(slot < 0 ? face.Printed.Attack : CardValues.Attack(match, team, slot), face.Printed.Attack),
            Stat(
                slot < 0 && match.Teams[team].Goalkeeper < 0 ? face.Printed.Defence : CardValues.Defence(match, team, slot),
                face.Printed.Defence),
            Stat(face.Printed.Skill, face.Printed.Skill), Stat(state.BoostId is null ? 1 : 2, 1),
            names.Count == 0 ? Empty : new DocumentObject([.. names], [.. abilities]));
    }

    static string Uid(int team, int card) => string.Create(CultureInfo.InvariantCulture, $"{team}:{card}");

    static DocumentObject AbilityState(CardAbility ability, bool used, string activity) =>
        new(AbilityNames, Text(ability.Kind), Number(MatchCard.CostOf(ability)), Bool(false), Bool(used), activity);

    /// <summary>Ready while it can still take effect, active while it does.</summary>
    static string Activity(MatchState match, int team, int card, int ability)
    {
        var used = (match.Teams[team].Cards[card].Used & 1 << ability) != 0;
        return match.Card(team, card).Abilities[ability].Kind switch
        {
            CardAbilityKind.Deploy or CardAbilityKind.Playmaker or CardAbilityKind.Revitalizer => "inactive",
            CardAbilityKind.FirstTouch when used => "active",
            CardAbilityKind.Stun or CardAbilityKind.Boost or CardAbilityKind.FirstTouch or CardAbilityKind.TikiTaka
                or CardAbilityKind.Resilience => used ? "inactive" : "ready",
            CardAbilityKind.Champion => "ready",
            CardAbilityKind.Shotblocker => match.IsOnOwnLine(team) ? "active" : "ready",
            CardAbilityKind.Teamwork => CardValues.HasClubMate(match, team, card) ? "active" : "inactive",
            _ => "active",
        };
    }

    static DocumentObject? Phase(Phase? phase) => phase is null ? null : new(["id", "phase", "team", "canPlayGoalkeeper", "actionLimit"],
        phase.Id, phase.Fast ? "fast" : "positioning", Number(phase.Team), Bool(phase.CanPlayGoalkeeper), phase.Fast ? Number(1) : null);

    /// <summary>What the computer may do is nobody's business, but that it has its turn is shown.</summary>
    static DocumentObject? Request(MatchState match)
    {
        if (match.Request is not { } request)
            return null;
        var payload = match.Setup.Teams[request.Team].Computer is not null ? Empty
            : request.Moves is { } moves ? ChooseAction(match, request.Team, moves)
            : request.Kind == RequestKind.DiscardCard ? new(DiscardNames,
                DocumentObject.Numbers([.. request.Cards.Select(card => card.Card)]), Bool(request.Optional), Number(request.Count))
            : new(PickNames, Number(request.Count),
                request.Cards.Select(card => new DocumentObject(ReferenceNames, Number(card.Team), Number(card.Card))).ToArray(),
                Bool(request.Optional));
        return new(RequestNames, request.Id, Number(request.Team), Text(request.Kind), payload,
            request.Deadline is { } deadline ? Number(deadline) : null, request.Deadline is null ? null : Number(MatchRules.AnswerSeconds));
    }

    static DocumentObject ChooseAction(MatchState match, int team, Moves moves)
    {
        var slots = match.Teams[team].Slots;
        return new(ChooseActionNames,
            PerCard(moves.Abilities, (card, ability) => match.Card(team, card).Abilities[ability].Id),
            PerCard(moves.Steps, (_, slot) => Positions[slot]),
            DocumentObject.Numbers([.. Pitch.Members(moves.Receivers)]),
            PerCard(moves.Places, (_, slot) =>
                slots[slot] < 0 ? FreePlaces[slot] : new(PlaceNames, Positions[slot], new[] { Number(slots[slot]) })),
            DocumentObject.Numbers([.. Pitch.Members(moves.Goalkeepers)]),
            PerCard(moves.Boosts, (_, target) => Number(target)),
            Bool(moves.CanYield));
    }

    static DocumentObject PerCard(int[] sets, Func<int, int, object> member)
    {
        var names = new List<string>();
        var lists = new List<object?>();
        for (var card = 0; card < sets.Length; card++)
        {
            if (sets[card] == 0)
                continue;
            names.Add(card.ToString(CultureInfo.InvariantCulture));
            lists.Add(Pitch.Members(sets[card]).Select(value => member(card, value)).ToArray());
        }
        return names.Count == 0 ? Empty : new([.. names], [.. lists]);
    }

    static DocumentObject? PossessionFlip(PossessionFlip? flip) =>
        flip is null ? null : new(["id", "cards", "winningTeam", "winningTeamOnEmptyDeck"],
        flip.Id, DocumentObject.Numbers(flip.Cards), Number(flip.WinningTeam), Number(flip.TossWinner));

    static DocumentObject? Banner(MatchState match) => match switch
    {
        { DiscardBanner: { } discard } => new(BannerNames, discard.Id, "discard",
            new DocumentObject(["team", "numToDiscard"], Number(discard.Team), Number(discard.Count))),
        { SkippedAttack: { } skipped } =>
            new(BannerNames, skipped.Id, "attackSkipped", new DocumentObject(["reason"], Text(skipped.Reason))),
        _ => null,
    };

    static DocumentObject? Duel(Duel? duel) => duel is null ? null : new(["id", "attackingTeam", "winningTeam", "teams"],
        duel.Id, Number(duel.AttackingTeam), Number(duel.WinningTeam), duel.Sides.Select(side => new DocumentObject(
            ["card", "remainingFlips", "flippedCards"], Number(side.Card), Number(0), side.Flips.Select(Flip).ToArray())).ToArray());

    static DocumentObject Flip(Flip flip) => new(["card", "matches", "matchingSkills", "boost", "bonusBoost"],
        Number(flip.Card), Bool(flip.Matching != 0), SkillNames(flip.Matching), Number(0), Number(flip.BonusBoost));

    static DocumentObject? Ability(AbilityEvent? ability)
    {
        if (ability is null)
            return null;
        var type = Text(ability.Ability.Kind);
        return new(["uid", "team", "character", "abilityId", "localStateId", "abilityType", "payload", "showBanner"],
            ability.Id, Number(ability.Team), Number(ability.Card), type, ability.Ability.Id, type,
            ability.Ability.Kind == CardAbilityKind.Shotblocker ? new DocumentObject(["boost"], Number(1)) : Empty, Bool(true));
    }

    static DocumentObject? Result(MatchState match) => match.Result is not { } result ? null : new(["winningTeam", "conceded", "teams"],
        Number(result.WinningTeam), Bool(result.Conceded),
        match.Teams.Select(side => new DocumentObject(["goals"], Number(side.Goals))).ToArray());

    static object?[] SkillNames(int skills) => [.. Pitch.Members(skills).Select(skill => Text((CardSkill)skill))];

    /// <summary>The name of an enumeration's value as the document writes it.</summary>
    static string Text<T>(T value) where T : struct, Enum =>
        Texts<T>.Names.TryGetValue(value, out var name) ? name : throw new ArgumentOutOfRangeException(nameof(value));

    static class Texts<T> where T : struct, Enum
    {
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

        public Faces(IReadOnlyList<TeamSetup> teams, MatchCard[][] cards)
        {
            Context = new(["teamData"], (object)teams.Select(Player).ToArray<object?>());
            var different = cards.SelectMany(deck => deck).DistinctBy(card => card.Printed.Id).ToArray();
            Characters = new([.. different.Select(card => card.Printed.Id)], [.. different.Select(Character)]);
            Cards = [.. cards.Select((deck, team) => deck.Select((face, card) => Resting(team, card, face)).ToArray<object?>())];
        }

        static DocumentObject Player(TeamSetup team)
        {
            var look = new DocumentObject(["avatar", "banner", "ball", "cardBack"],
                team.Customisation.Avatar, team.Customisation.Banner, team.Customisation.Ball, team.Customisation.CardBack);
            return team.Standing is not { } standing ? new(["name", "customisation"], team.Name, look)
                : new(["name", "customisation", "competition"], team.Name, look, new DocumentObject(
                    ["currentLeague", "currentPoints", "currentWins", "currentLoses", "currentDraws", "currentGoalDifference"],
                    Number(standing.League), Number(standing.Points), Number(standing.Wins), Number(standing.Losses),
                    Number(standing.Draws),
                    Number(standing.GoalDifference)));
        }

        static DocumentObject Character(MatchCard card) => new(["skillTypes", "club", "fast", "position", "firstName", "secondName"],
            SkillNames(card.Skills), card.Printed.Club, Bool(card.Fast), Text(card.Printed.Position), card.Printed.FirstName,
            card.Printed.SecondName);

        static DocumentObject Resting(int team, int card, MatchCard face) =>
            new(CardNames, face.Printed.Id, Uid(team, card), Number(0), null,
            Stat(face.Printed.Cost, face.Printed.Cost), Stat(face.Printed.Attack, face.Printed.Attack),
            Stat(face.Printed.Defence, face.Printed.Defence), Stat(face.Printed.Skill, face.Printed.Skill), Stat(1, 1),
            face.Abilities.Length == 0 ? Empty : new DocumentObject(
                [.. face.Abilities.Select(ability => ability.Id)],
                [.. face.Abilities.Select(ability => AbilityState(ability, false, "inactive"))]));
    }
}

using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>Every legal move of a team. Cards, slots and abilities are kept as bits, one number for each card.</summary>
public sealed class Moves
{
    /// <summary>
    /// In one phase. A pass is free and begins the answer time anew, so without a limit one side could keep the other waiting for ever.
    /// </summary>
    public const int MostPasses = 10;

    /// <summary>For each hand card the slots it may be placed on.</summary>
    public int[] Places { get; init; } = new int[MatchRules.DeckSize];

    /// <summary>For each card on the pitch the slots it may move to.</summary>
    public int[] Steps { get; init; } = new int[MatchRules.DeckSize];

    /// <summary>For each hand card the cards on the pitch that it may boost.</summary>
    public int[] Boosts { get; init; } = new int[MatchRules.DeckSize];

    /// <summary>For each card on the pitch those of its abilities that may be activated.</summary>
    public int[] Abilities { get; init; } = new int[MatchRules.DeckSize];

    /// <summary>The cards that the ball may be passed to.</summary>
    public int Receivers { get; set; }

    public int Goalkeepers { get; set; }
    public bool CanYield { get; set; } = true;

    public bool HasFastMove => Receivers != 0 || Array.Exists(Places, slots => slots != 0);

    /// <summary>The moves of <paramref name="team"/> in the running phase.</summary>
    public static Moves Of(MatchState match, int team)
    {
        var moves = new Moves();
        var side = match.Teams[team];
        var phase = match.Phase!;
        foreach (var card in side.Hand)
        {
            var face = match.Card(team, card);
            var affordable = face.Printed.Cost <= side.Energy;
            if (card == MatchRules.Goalkeeper)
            {
                if (affordable && phase.CanPlayGoalkeeper)
                    moves.Goalkeepers |= 1 << card;
                continue;
            }
            if (affordable && (face.Fast || !phase.Fast))
                moves.Places[card] = Pitch.AllSlots;
            if (!phase.Fast)
                moves.Boosts[card] = Boostable(match, team, face);
        }

        var hasBall = match.Ball.Team == team;
        var longball = hasBall && match.Carrier >= 0 && match.Card(team, match.Carrier).Has(CardAbilityKind.LongBall);
        for (var slot = 0; slot < Pitch.Slots; slot++)
        {
            var card = side.Slots[slot];
            if (card < 0 || side.Cards[card].Exhaustion > 0)
                continue;
            var carries = hasBall && slot == match.Ball.Slot;
            if (hasBall && !carries && match.Passes < MostPasses && (longball || Pitch.IsNear(slot, match.Ball.Slot)))
                moves.Receivers |= 1 << card;
            if (phase.Fast)
                continue;
            if (!carries)
                moves.Steps[card] = Near(slot) & ~(hasBall ? 1 << match.Ball.Slot : 0);
            moves.Abilities[card] = Activatable(match, team, card);
        }
        return moves;
    }

    /// <summary>Each of these moves of <paramref name="team"/> as an action.</summary>
    public IEnumerable<MatchAction> All(MatchState match, int team)
    {
        for (var card = 0; card < MatchRules.DeckSize; card++)
        {
            foreach (var slot in Pitch.Members(Places[card]))
                yield return new PlaceCard(card, slot);
            foreach (var slot in Pitch.Members(Steps[card]))
                yield return new MoveCard(card, slot);
            foreach (var target in Pitch.Members(Boosts[card]))
                yield return new BoostSkill(target, card);
            foreach (var ability in Pitch.Members(Abilities[card]))
                yield return new ActivateAbility(card, match.Card(team, card).Abilities[ability].Id);
        }
        foreach (var target in Pitch.Members(Receivers))
            yield return new PassBall(target);
        foreach (var goalkeeper in Pitch.Members(Goalkeepers))
            yield return new PlaceGoalkeeper(goalkeeper);
        if (CanYield)
            yield return new Yield();
    }

    /// <summary>Nothing but one of these moves.</summary>
    public Moves Only(MatchAction move)
    {
        var only = new Moves { CanYield = move is Yield };
        switch (move)
        {
            case PlaceCard(var card, var slot):
                only.Places[card] = Places[card] & 1 << slot;
                break;
            case PlaceGoalkeeper:
                only.Goalkeepers = Goalkeepers;
                break;
            case MoveCard(var card, var slot):
                only.Steps[card] = Steps[card] & 1 << slot;
                break;
            case PassBall(var target):
                only.Receivers = Receivers & 1 << target;
                break;
            case BoostSkill(var target, var duplicate):
                only.Boosts[duplicate] = Boosts[duplicate] & 1 << target;
                break;
            case ActivateAbility(var card, _):
                only.Abilities[card] = Abilities[card];
                break;
        }
        return only;
    }

    static int Near(int slot)
    {
        var near = 0;
        for (var other = 0; other < Pitch.Slots; other++)
            if (other != slot && Pitch.IsNear(slot, other))
                near |= 1 << other;
        return near;
    }

    static int Boostable(MatchState match, int team, MatchCard duplicate)
    {
        var cards = 0;
        foreach (var card in match.Teams[team].Slots)
            if (card >= 0 && match.Teams[team].Cards[card].BoostId is null && match.Card(team, card).IsSameFootballer(duplicate))
                cards |= 1 << card;
        return cards;
    }

    static int Activatable(MatchState match, int team, int card)
    {
        var abilities = match.Card(team, card).Abilities;
        var usable = 0;
        for (var i = 0; i < abilities.Length; i++)
        {
            var hasEffect = abilities[i].Kind switch
            {
                CardAbilityKind.Stun => Array.Exists(match.Teams[1 - team].Slots, other => other >= 0),
                CardAbilityKind.Boost => match.Ball.Team == team,
                _ => false,
            };
            if (hasEffect && MatchCard.CostOf(abilities[i]) <= match.Teams[team].Energy
                && (match.Teams[team].Cards[card].Used & 1 << i) == 0)
                usable |= 1 << i;
        }
        return usable;
    }
}

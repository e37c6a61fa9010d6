/*
 * Applies a player's action to the running match. Choose checks a free move against the bit sets
 * of Moves, while Answer takes the reply to an open request; both report false for what is not
 * allowed. Most accepted actions end in Continue, which fires the waiting abilities and then asks
 * for the next action or ends the phase. If an ability needs a choice, Continue stops with the
 * request open, and Answer calls it again after the pick.
 */
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

// What a player may do, and what it does. Nothing is changed before it is known to be legal.
sealed partial class Referee
{
    /// <summary>
    /// The guards test only the moves handed in, so these must fit the present state: cost,
    /// exhaustion and the pass limit are not looked at again here.
    /// </summary>
    bool Choose(int team, Moves moves, MatchAction action)
    {
        var side = match.Teams[team];
        switch (action)
        {
            case PlaceCard(var card, var slot) when Has(moves.Places, card, slot):
                Place(team, card, slot);
                break;
            case PlaceGoalkeeper(var card) when Has(moves.Goalkeepers, card):
                side.Energy -= match.Card(team, card).Printed.Cost;
                side.Hand.Remove(card);
                side.Goalkeeper = card;
                side.Feats[(int)Feat.GoalkeeperPlaced]++;
                TriggerPlaced(team, card);
                break;
            case MoveCard(var card, var slot) when Has(moves.Steps, card, slot):
                // The two slots swap, so a card on the target slot goes back to where the mover
                // stood, and only the mover is exhausted.
                var from = side.SlotOf(card);
                (side.Slots[from], side.Slots[slot]) = (side.Slots[slot], card);
                side.Cards[card].Exhaustion = 1;
                break;
            case PassBall(var target) when Has(moves.Receivers, target):
                match.Ball = new(team, side.SlotOf(target), BallMovement.Pass);
                match.Passes++;
                side.Feats[(int)Feat.BallPassed]++;
                Trigger(team, target, CardAbilityKind.FirstTouch, CardAbilityKind.TikiTaka);
                break;
            case BoostSkill(var target, var duplicate) when Has(moves.Boosts, duplicate, target):
                Discard(side, duplicate);
                side.Cards[target].BoostId = NextId();
                side.Cards[target].BoostCard = duplicate;
                side.Feats[(int)Feat.CardBoosted]++;
                break;
            case ActivateAbility(var card, var id) when FindAbility(team, moves, card, id) is >= 0 and var ability:
                side.Energy -= MatchCard.CostOf(match.Card(team, card).Abilities[ability]);
                // Moves offers only Stun and Boost for activation, and both open a request in
                // Fire, so Continue is left to Answer.
                Fire(team, new(card, ability));
                return true;
            case Yield when moves.CanYield:
                EndPhase();
                return true;
            default:
                return false;
        }
        Continue();
        return true;
    }

    bool Answer(Request request, MatchAction action)
    {
        CardReference[] picked;
        switch (action)
        {
            case DiscardCard(var card) when request.Kind == RequestKind.DiscardCard:
                // A negative card declines: nothing is picked, which passes the check below only
                // if the request is optional.
                picked = card < 0 ? [] : [new(request.Team, card)];
                break;
            case PickCards pick when pick.Kind == request.Kind:
                picked = pick.Cards;
                break;
            default:
                return false;
        }
        var wanted = request.Kind == RequestKind.DiscardCard ? 1 : request.Count;
        if (picked.Length > wanted || picked.Length < wanted && !request.Optional
            || picked.Distinct().Count() < picked.Length || !picked.All(request.Cards.Contains))
            return false;

        if (request.Source is null)
        {
            // This needs a picked card, so a request without a source must be neither optional nor
            // for zero cards.
            Discard(match.Teams[request.Team], picked[0].Card);
            EndPhase();
            return true;
        }
        match.Request = null;
        TakePicked(request, picked);
        Continue();
        return true;
    }

    /// <summary>
    /// After an action: abilities that it set off come first, each shown by itself; then the phase goes on, or ends if it was fast.
    /// </summary>
    void Continue()
    {
        while (match.Triggers.Count > 0)
        {
            match.Request = null;
            Publish();
            var trigger = match.Triggers[0];
            // Removed before it fires, so that the next run goes on with the rest: if a placed
            // card has Deploy and then Revitalizer, Revitalizer fires once the Deploy pick is
            // answered.
            match.Triggers.RemoveAt(0);
            Fire(match.Phase!.Team, trigger);
            if (match.Request is not null)
                return;
        }
        if (match.Phase!.Fast)
        {
            match.Request = null;
            Publish();
            EndPhase();
        }
        else
            AskForAction();
    }

    void Place(int team, int card, int slot)
    {
        var side = match.Teams[team];
        side.Energy -= match.Card(team, card).Printed.Cost;
        side.Hand.Remove(card);
        // Occupied slots are legal too; the card there is discarded while the slot still names it.
        if (side.Slots[slot] >= 0)
            Discard(side, side.Slots[slot]);
        side.Slots[slot] = card;
        side.Feats[(int)(match.Card(team, card).Printed.Position switch
        {
            CardPosition.Defender => Feat.DefenderPlaced,
            CardPosition.Midfielder => Feat.MidfielderPlaced,
            _ => Feat.ForwardPlaced,
        })]++;
        TriggerPlaced(team, card);
    }

    void TriggerPlaced(int team, int card) =>
        Trigger(team, card, CardAbilityKind.Deploy, CardAbilityKind.Playmaker, CardAbilityKind.Revitalizer);

    static bool Has(int[] sets, int card, int member) => card >= 0 && card < sets.Length && Has(sets[card], member);

    /// <summary>
    /// An int is shifted by the count modulo 32, so without the range check member 32 would pass as
    /// member 0.
    /// </summary>
    static bool Has(int set, int member) => member is >= 0 and < 32 && (set & 1 << member) != 0;

    /// <summary>
    /// Answers the index among the card's abilities, or -1. If two share an id, the first still
    /// usable one is taken.
    /// </summary>
    int FindAbility(int team, Moves moves, int card, string id)
    {
        if (card < 0 || card >= moves.Abilities.Length || moves.Abilities[card] == 0)
            return -1;
        var abilities = match.Card(team, card).Abilities;
        for (var i = 0; i < abilities.Length; i++)
            if (abilities[i].Id == id && Has(moves.Abilities[card], i))
                return i;
        return -1;
    }
}

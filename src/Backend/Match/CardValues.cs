using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>What a card's printed numbers become where it stands, through its row and the cards around it.</summary>
public static class CardValues
{
    public static int Attack(MatchState match, int team, int slot)
    {
        var side = match.Teams[team];
        var card = side.Slots[slot];
        var face = match.Card(team, card);
        var value = face.Printed.Attack + side.Cards[card].ExtraAttack;
        if (Pitch.IsBack(slot) && !match.Setup.IsSimple && !face.Has(CardAbilityKind.RemovePositionPenalty))
            value--;
        for (var other = 0; other < Pitch.Slots; other++)
        {
            var mate = side.Slots[other];
            if (other != slot && mate >= 0 && Pitch.IsBack(other) == Pitch.IsBack(slot)
                && match.Card(team, mate).Has(CardAbilityKind.Leadership))
                value++;
            var marker = match.Teams[1 - team].Slots[other];
            if (marker >= 0 && Pitch.Column(other) == Pitch.Column(slot) && match.Card(1 - team, marker).Has(CardAbilityKind.ManMarking))
                value--;
        }
        if (face.Has(CardAbilityKind.Teamwork) && HasClubMate(match, team, card))
            value++;
        return Math.Max(0, value);
    }

    /// <summary>The defence of an outfield card, or of the goalkeeper when <paramref name="slot"/> is -1.</summary>
    public static int Defence(MatchState match, int team, int slot)
    {
        var side = match.Teams[team];
        var card = slot < 0 ? side.Goalkeeper : side.Slots[slot];
        var face = match.Card(team, card);
        var value = face.Printed.Defence;
        for (var other = 0; slot >= 0 && other < Pitch.Slots; other++)
        {
            var mate = side.Slots[other];
            if (other != slot && mate >= 0 && Pitch.IsNear(slot, other) && match.Card(team, mate).Has(CardAbilityKind.Support))
                value++;
        }
        if (face.Has(CardAbilityKind.Teamwork) && HasClubMate(match, team, card))
            value++;
        return value;
    }

    /// <summary>Whether a team has somebody in a column who can attack this turn, with the ball or after a pass.</summary>
    public static bool CanAttackThrough(MatchState match, int team, int column)
    {
        foreach (var slot in Pitch.Members(Pitch.SlotsOf(column)))
            if (match.Teams[team].Slots[slot] is >= 0 and var card && match.Teams[team].Cards[card].Exhaustion == 0
                && Pitch.IsNear(match.Ball.Slot, slot))
                return true;
        return false;
    }

    public static bool HasClubMate(MatchState match, int team, int card)
    {
        var club = match.Card(team, card).Printed.Club;
        foreach (var mate in match.Teams[team].Slots)
            if (mate >= 0 && mate != card && match.Card(team, mate).Printed.Club == club)
                return true;
        return false;
    }

    /// <summary>
    /// The slot that meets an attack through <paramref name="column"/>: the front card, the back card, or a neighbour who also guards an
    /// empty column; -1 when only the goalkeeper is left.
    /// </summary>
    public static int DefendingSlot(MatchState match, int team, int column)
    {
        if (match.Teams[team].SlotIn(column) is >= 0 and var own)
            return own;
        var slots = match.Teams[team].Slots;
        for (var slot = 0; slot < Pitch.Slots; slot++)
            if (slots[slot] >= 0 && Math.Abs(Pitch.Column(slot) - column) == 1
                && match.Card(team, slots[slot]).Has(CardAbilityKind.ZonalMarking))
                return slot;
        return -1;
    }
}

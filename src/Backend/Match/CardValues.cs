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
        var side = match.Teams[team];
        foreach (var mate in side.Slots)
            if (IsClubMate(mate))
                return true;
        return IsClubMate(side.Goalkeeper);

        bool IsClubMate(int mate) => mate >= 0 && mate != card && match.Card(team, mate).Printed.Club == club;
    }

    /// <summary>Whether an ability that lasts makes a difference where its card stands now.</summary>
    public static bool IsAtWork(MatchState match, int team, int card, CardAbilityKind kind)
    {
        var (side, slot) = (match.Teams[team], match.Teams[team].SlotOf(card));
        var column = Pitch.Column(slot);
        return kind switch
        {
            CardAbilityKind.Teamwork => HasClubMate(match, team, card),
            CardAbilityKind.Support => HasMate(other => Pitch.IsNear(slot, other)),
            CardAbilityKind.Leadership => HasMate(other => Pitch.IsBack(other) == Pitch.IsBack(slot)),
            CardAbilityKind.ManMarking => match.Teams[1 - team].SlotIn(column) >= 0,
            CardAbilityKind.ZonalMarking => match.Ball.Team == 1 - team
                && Enumerable.Range(0, Pitch.Columns).Any(other => other != column && DefendingSlot(match, team, other) == slot),
            CardAbilityKind.LongBall => match.Ball.Team == team && match.Carrier == card,
            CardAbilityKind.RemovePositionPenalty => Pitch.IsBack(slot) && !match.Setup.IsSimple,
            _ => true,
        };

        bool HasMate(Func<int, bool> isReached) =>
            Enumerable.Range(0, Pitch.Slots).Any(other => other != slot && side.Slots[other] >= 0 && isReached(other));
    }

    /// <summary>
    /// The slot that meets an attack through <paramref name="column"/>: the front card, or the back card. In an empty column it is the best
    /// defender among the neighbours who also guard it and the goalkeeper; -1 when that is he, or nobody.
    /// </summary>
    public static int DefendingSlot(MatchState match, int team, int column)
    {
        if (match.Teams[team].SlotIn(column) is >= 0 and var own)
            return own;
        var slots = match.Teams[team].Slots;
        var (best, most) = (-1, match.Teams[team].Goalkeeper < 0 ? -1 : Defence(match, team, -1));
        for (var slot = 0; slot < Pitch.Slots; slot++)
            if (slots[slot] >= 0 && Math.Abs(Pitch.Column(slot) - column) == 1
                && match.Card(team, slots[slot]).Has(CardAbilityKind.ZonalMarking)
                && Defence(match, team, slot) is var defence && defence > most)
                (best, most) = (slot, defence);
        return best;
    }
}

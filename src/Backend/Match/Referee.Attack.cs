using Fieldmark.Backend.World;
using static Fieldmark.Backend.Match.DocumentObject;

namespace Fieldmark.Backend.Match;

// The attack that ends every turn.
sealed partial class Referee
{
    /// <summary>This turn and the next. No card ever rests longer, so none is ready earlier for being made to rest again.</summary>
    const int LongestRest = 2;

    void Attack()
    {
        Stop();
        var attacking = match.Ball.Team;
        var side = match.Teams[attacking];
        var attacker = match.Carrier;
        var column = Pitch.Column(match.Ball.Slot);
        var defendingSlot = CardValues.DefendingSlot(match, 1 - attacking, column);
        if (attacker < 0)
        {
            Skip(SkippedAttack.LooseBall);
            TakeBall(1 - attacking, Math.Max(Pitch.Slot(column, 0), match.Teams[1 - attacking].SlotIn(column)), BallMovement.Recover);
            EndTurn(Seconds.Other);
        }
        else if (side.Cards[attacker].Exhaustion > 0)
        {
            Skip(SkippedAttack.AttackerExhausted);
            EndTurn(Seconds.Other);
        }
        else if (defendingSlot < 0 && match.Teams[1 - attacking].Goalkeeper < 0)
        {
            Skip(SkippedAttack.Undefended);
            EndTurn(Win(attacker, 0), champion: ChampionOf(attacking, attacker));
        }
        else
            PlayDuel(attacker, defendingSlot);
    }

    /// <summary>The defenders have the ball. From before their own goal it brings play back to midfield.</summary>
    void TakeBall(int team, int slot, BallMovement movement)
    {
        match.Ball = new(team, slot, movement);
        if (match.IsOnOwnLine(team))
            match.FieldPosition = 0;
    }

    void Skip(SkippedAttack reason)
    {
        ShowBanner("attackSkipped", ("reason", MatchDocument.Text(reason)));
        Publish();
    }

    void PlayDuel(int attacker, int defendingSlot)
    {
        var attacking = match.Ball.Team;
        var defending = 1 - attacking;
        var defender = defendingSlot < 0 ? match.Teams[defending].Goalkeeper : match.Teams[defending].Slots[defendingSlot];
        FillDeck(match.Teams[attacking], FlipCount(attacking, attacker));
        FillDeck(match.Teams[defending], FlipCount(defending, defender));

        AnnounceNeighbour(defending, defendingSlot, Pitch.Column(match.Ball.Slot));
        var keeper = match.Card(defending, MatchRules.Goalkeeper);
        var shotblocker = match.IsOnOwnLine(defending)
            ? keeper.Abilities.FirstOrDefault(ability => ability.Kind == CardAbilityKind.Shotblocker)
            : null;
        // Like the flips, the shotblocker is not in the defender's number: the player is to see it arrive.
        var attack = FlipSkills(attacking, attacker, CardValues.Attack(match, attacking, match.Ball.Slot));
        var defence = FlipSkills(defending, defender, CardValues.Defence(match, defending, defendingSlot) + (shotblocker is null ? 0 : 1));
        var margin = attack.Total - defence.Total;
        var winner = margin > 0 ? attacking : margin < 0 ? defending : -1;
        if (!isRehearsal)
            ShowDuel(attacking, winner, attacking == 0 ? [attack, defence] : [defence, attack]);
        if (shotblocker is not null)
            ShowAbility(new(defending, MatchRules.Goalkeeper, shotblocker));
        Publish(Seconds.Attack);

        if (winner >= 0)
            CountDuel(winner, isAttacker: winner == attacking, byGoalkeeper: defendingSlot < 0);
        PutAway(attacking, attack.Flips);
        PutAway(defending, defence.Flips);
        if (margin > 0)
        {
            var champion = ChampionOf(attacking, attacker);
            var seconds = Win(attacker, margin);
            var isStillThere = defendingSlot >= 0 && match.Teams[defending].Slots[defendingSlot] == defender;
            EndTurn(seconds, isStillThere ? Lose(defending, defender) : null, champion);
        }
        else
        {
            AbilityEvent? resilience = null;
            if (margin < 0)
            {
                resilience = Lose(attacking, attacker);
                TakeBall(defending, defendingSlot < 0 ? Pitch.GoalKick : defendingSlot, BallMovement.Tackle);
            }
            EndTurn(Seconds.Other, resilience);
        }
    }

    void ShowDuel(int attackingTeam, int winningTeam, Duellist[] sides) => Show("attack",
        ("id", NextId()),
        ("attackingTeam", Number(attackingTeam)),
        ("winningTeam", Number(winningTeam)),
        ("teams", Array.ConvertAll(sides, side => new DocumentObject(
            ("card", Number(side.Card)),
            ("remainingFlips", Number(0)),
            ("flippedCards", Array.ConvertAll(side.Flips, flip => new DocumentObject(
                ("card", Number(flip.Card)),
                ("matches", Bool(flip.Matching != 0)),
                ("matchingSkills", MatchDocument.SkillNames(flip.Matching)),
                ("boost", Number(0)),
                ("bonusBoost", Number(flip.BonusBoost)))))))));

    /// <summary>Nobody stands in the attacked column: its neighbour steps in, and the ribbon says why before the duel begins.</summary>
    void AnnounceNeighbour(int team, int slot, int column)
    {
        if (slot < 0 || Pitch.Column(slot) == column)
            return;
        var card = match.Teams[team].Slots[slot];
        var marking = match.Card(team, card).Abilities.First(ability => ability.Kind == CardAbilityKind.ZonalMarking);
        ShowAbility(new(team, card, marking));
        Publish();
    }

    void CountDuel(int winner, bool isAttacker, bool byGoalkeeper)
    {
        var side = match.Teams[winner];
        side.Feats[(int)Feat.DuelWon]++;
        side.Feats[(int)Feat.DuelsInARow] = Math.Max(side.Feats[(int)Feat.DuelsInARow], ++side.DuelRun);
        match.Teams[1 - winner].DuelRun = 0;
        if (isAttacker)
            return;
        side.Feats[(int)Feat.AttackStopped]++;
        if (byGoalkeeper)
            side.Feats[(int)Feat.ShotSaved]++;
    }

    int FlipCount(int team, int card) => match.Teams[team].Cards[card].BoostId is null ? 1 : 2;

    /// <summary>
    /// Flips the top of the deck. Only the best card that matches an icon of the side counts, and among equals the earlier one.
    /// </summary>
    Duellist FlipSkills(int team, int card, int value)
    {
        var side = match.Teams[team];
        var icons = side.Goalkeeper < 0 ? 0 : match.Card(team, side.Goalkeeper).Skills;
        foreach (var mate in side.Slots)
            if (mate >= 0)
                icons |= match.Card(team, mate).Skills;

        var flips = new Flip[Math.Min(FlipCount(team, card), side.Deck.Count)];
        var (best, bestSkill, matches) = (-1, 0, 0);
        for (var i = 0; i < flips.Length; i++)
        {
            var face = match.Card(team, side.Deck[^(i + 1)]);
            flips[i] = new(side.Deck[^(i + 1)], face.Skills & icons, 0);
            if (flips[i].Matching == 0)
                continue;
            matches++;
            if (face.Printed.Skill > bestSkill)
                (best, bestSkill) = (i, face.Printed.Skill);
        }
        if (best >= 0)
        {
            var bonus = matches - 1;
            flips[best] = flips[best] with { BonusBoost = bonus };
            value += bestSkill + bonus;
        }
        return new(card, flips, value);
    }

    /// <summary>Flipped cards go to the discard pile without the flight that a card from the hand would make.</summary>
    void PutAway(int team, Flip[] flips)
    {
        foreach (var flip in flips)
        {
            Discard(match.Teams[team], flip.Card);
            match.Teams[team].SilentDiscard = new(NextId(), flip.Card);
        }
    }

    /// <summary>
    /// The attack comes through: a step towards the goal, or from its line the goal. Answers how long the client shows it.
    /// </summary>
    int Win(int attacker, int margin)
    {
        var attacking = match.Ball.Team;
        var defending = 1 - attacking;
        var seconds = Seconds.Other;
        match.Teams[attacking].Cards[attacker].Exhaustion = LongestRest;
        if (margin >= MatchRules.FoulMargin)
        {
            match.Teams[defending].Strikes++;
            seconds = Seconds.Strike;
        }
        if (!match.IsOnOwnLine(defending))
        {
            match.FieldPosition += attacking == 0 ? 1 : -1;
            return seconds;
        }
        match.Teams[attacking].Goals++;
        match.Teams[attacking].Feats[(int)Feat.GoalScored]++;
        match.Teams[defending].WasBehind |= match.Teams[defending].Goals < match.Teams[attacking].Goals;
        match.FieldPosition = 0;
        match.Ball = new(defending, Pitch.Centre, BallMovement.Reset);
        // With an empty pitch and no energy the kick-off would go straight through whoever has just scored.
        foreach (var side in match.Teams)
        {
            foreach (var card in side.Slots)
                if (card >= 0)
                    Discard(side, card);
            side.Energy = Math.Max(side.Energy, MatchRules.OpeningEnergy);
        }
        return seconds + Seconds.Goal;
    }

    /// <summary>A lost duel sends the card off, unless it is resilient and was not before. Answers what kept it there.</summary>
    AbilityEvent? Lose(int team, int card)
    {
        var side = match.Teams[team];
        var abilities = match.Card(team, card).Abilities;
        for (var i = 0; i < abilities.Length; i++)
        {
            if (abilities[i].Kind != CardAbilityKind.Resilience || (side.Cards[card].Used & 1 << i) != 0)
                continue;
            side.Cards[card] = side.Cards[card] with { Exhaustion = LongestRest, Used = side.Cards[card].Used | 1 << i };
            return new(team, card, abilities[i]);
        }
        Discard(side, card);
        return null;
    }

    AbilityEvent? ChampionOf(int team, int card) =>
        match.Card(team, card).Abilities.FirstOrDefault(ability => ability.Kind == CardAbilityKind.Champion) is { } champion
            ? new(team, card, champion)
            : null;
}

using Fieldmark.Backend.World;
using static Fieldmark.Backend.Match.DocumentObject;

namespace Fieldmark.Backend.Match;

// The course of a match: halves, turns and phases.
sealed partial class Referee
{
    void FlipForPossession()
    {
        foreach (var side in match.Teams)
            FillDeck(side);
        int[] cards = [match.Teams[0].Deck[^1], match.Teams[1].Deck[^1]];
        var difference = match.Card(0, cards[0]).Printed.Skill - match.Card(1, cards[1]).Printed.Skill;
        var winner = difference > 0 ? 0 : difference < 0 ? 1 : -1;
        var toss = winner < 0 ? match.Roll(2) : -1;
        match.Period = new(NextId(), Period.FirstHalf);
        ShowFlip(cards, winner, toss);
        match.KickOffTeam = Math.Max(winner, toss);
        match.Ball = new(match.KickOffTeam, Pitch.Centre, BallMovement.PossessionFlip);
        Publish(Seconds.PossessionFlip);
        foreach (var side in match.Teams)
            match.Shuffle(side.Deck);
    }

    void ShowFlip(int[] cards, int winner, int toss) => Show("possessionFlip",
        ("id", NextId()),
        ("cards", Numbers(cards)),
        ("winningTeam", Number(winner)),
        ("winningTeamOnEmptyDeck", Number(toss)));

    void StartTurn()
    {
        if (IsTeaching)
            Teach();
        else
            StartPositioning(match.Ball.Team);
    }

    void StartPositioning(int team)
    {
        Refresh(team);
        match.CanSurrender = true;
        AskForAction();
    }

    /// <summary>What a team gets when it is its turn: energy, a card, and the phase itself.</summary>
    void Refresh(int team)
    {
        var side = match.Teams[team];
        match.Request = null;
        Draw(side);
        var captains = side.Slots.Count(card => card >= 0 && match.Card(team, card).Has(CardAbilityKind.Captain));
        side.Energy = Math.Min(MatchRules.MostEnergy, side.Energy + MatchRules.EnergyPerTurn + captains);
        var canPlayGoalkeeper = match.Setup.HasGoalkeepers && match.Ball.Team != team && match.IsOnOwnLine(team);
        match.Phase = new(NextId(), team, Fast: false, canPlayGoalkeeper);
        match.Passes = 0;
    }

    void AskForAction()
    {
        if (IsTeaching)
        {
            Teach();
            return;
        }
        var team = match.Phase!.Team;
        match.Request = NewRequest(team, RequestKind.ChooseAction) with { Moves = Moves.Of(match, team) };
        Publish(Seconds.Other);
    }

    /// <summary>A phase ends: after positioning a full hand is cut down first, after the fast phase the attack follows.</summary>
    void EndPhase()
    {
        if (IsTeaching)
        {
            if (match.Lesson < Lesson.Of(match.Setup.AcademyStage!).Steps.Length)
            {
                Teach();
                return;
            }
            EndLesson();
        }
        var phase = match.Phase!;
        var side = match.Teams[phase.Team];
        var surplus = side.Hand.Count - MatchRules.HandLimit;
        if (!phase.Fast && surplus > 0)
        {
            // The banner announces the whole number once; the discards after the first need no second one.
            if (match.Request?.Kind != RequestKind.DiscardCard)
                ShowBanner("discard", ("team", Number(phase.Team)), ("numToDiscard", Number(surplus)));
            match.Request = NewRequest(phase.Team, RequestKind.DiscardCard) with { Cards = Discardable(phase.Team), Count = surplus };
            Publish();
        }
        else if (phase.Fast)
            Attack();
        else if (phase.Team == match.Ball.Team)
            StartPositioning(1 - phase.Team);
        else if (HasFastMove())
        {
            match.Phase = new(NextId(), match.Ball.Team, Fast: true, CanPlayGoalkeeper: false);
            match.Passes = 0;
            AskForAction();
        }
        else
            Attack();
    }

    bool HasFastMove()
    {
        if (match.Setup.IsSimple)
            return false;
        var phase = match.Phase;
        match.Phase = new("", match.Ball.Team, Fast: true, CanPlayGoalkeeper: false);
        var possible = Moves.Of(match, match.Ball.Team).HasFastMove;
        match.Phase = phase;
        return possible;
    }

    CardReference[] Discardable(int team) =>
        [.. match.Teams[team].Hand.Where(card => card != MatchRules.Goalkeeper).Select(card => new CardReference(team, card))];

    /// <summary>Ends the turn in the document that also shows what the attack led to, then goes on to what follows.</summary>
    void EndTurn(int seconds, AbilityEvent? resilience = null, AbilityEvent? champion = null)
    {
        for (var team = 0; team < 2; team++)
        {
            var cards = match.Teams[team].Cards;
            for (var card = 0; card < cards.Length; card++)
                if (cards[card] != default)
                    cards[card] = Rest(match.Card(team, card), cards[card]);
            if (!match.IsOnOwnLine(team))
                RecallGoalkeeper(team);
        }
        match.Turn++;
        Publish(seconds);

        // Announced with the result, these would play behind the duel.
        if (resilience is not null)
        {
            ShowAbility(resilience);
            Publish();
        }
        if (champion is not null)
        {
            ShowAbility(champion);
            match.Teams[1 - champion.Team].Energy = Math.Max(0, match.Teams[1 - champion.Team].Energy - 1);
            match.Teams[champion.Team].Energy = Math.Min(MatchRules.MostEnergy, match.Teams[champion.Team].Energy + 1);
            Publish();
        }

        var (ours, theirs) = (match.Teams[0], match.Teams[1]);
        var leader = Math.Sign(theirs.Goals - ours.Goals) switch { 0 => -1, 1 => 1, _ => 0 };
        if (Math.Max(ours.Goals, theirs.Goals) >= match.MaxGoals)
            Finish(leader, conceded: false);
        else if (Array.FindIndex(match.Teams, side => side.Strikes >= MatchRules.StrikeLimit) is >= 0 and var sentOff)
            Finish(1 - sentOff, conceded: true);
        else if (match.Turn >= MatchRules.Turns && (leader >= 0 || match.Turn == MatchRules.Turns + MatchRules.TurnsOfExtraTime))
            Finish(leader, conceded: false);
        else
        {
            if (match.Turn == MatchRules.Turns / 2)
                TakeHalfTime();
            // Nobody is to plan for a turn that the break takes from him: the half's last one is announced like its first.
            else if (match.Turn == MatchRules.Turns / 2 - 1)
            {
                match.Period = new(NextId(), Period.FirstHalf);
                Publish(Seconds.Banner);
            }
            // Extra time is announced as it begins, and once more for its last turn.
            else if (match.Turn is MatchRules.Turns or MatchRules.Turns + MatchRules.TurnsOfExtraTime - 1)
            {
                match.ExtraTime = true;
                match.Period = new(NextId(), Period.InjuryTime);
                Publish(Seconds.Banner);
            }
            StartTurn();
        }
    }

    /// <summary>
    /// Exhaustion wears off, and with it a stun; what an ability gave for this turn is gone, and what works once a turn can work again.
    /// </summary>
    static CardState Rest(MatchCard face, CardState card)
    {
        var exhaustion = Math.Max(0, card.Exhaustion - 1);
        var used = card.Used;
        for (var i = 0; i < face.Abilities.Length; i++)
            if (face.Abilities[i].Kind is CardAbilityKind.FirstTouch or CardAbilityKind.TikiTaka)
                used &= ~(1 << i);
        return card with { Exhaustion = exhaustion, ExtraAttack = 0, Stunned = card.Stunned && exhaustion > 0, Used = used };
    }

    /// <summary>Play begins anew in the centre, and whoever didn't kick off the first half kicks off the second.</summary>
    void TakeHalfTime()
    {
        match.Period = new(NextId(), Period.HalfTime);
        match.FieldPosition = 0;
        match.Ball = new(-1, 0, BallMovement.Reset);
        RecallGoalkeeper(0);
        RecallGoalkeeper(1);
        Publish(Seconds.Banner);
        match.Period = new(NextId(), Period.SecondHalf);
        match.Ball = new(1 - match.KickOffTeam, Pitch.Centre, BallMovement.Reset);
        Publish(Seconds.Banner);
    }
}

using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>Plays a side by the same rules as a person: it answers the open request with one of the offered moves.</summary>
public static class ComputerPlayer
{
    /// <summary>Passes cost nothing, and more than these lead nowhere.</summary>
    public const int MostPasses = 2;

    /// <summary>In how many of 100 turns a beginner overlooks a column beside the ball.</summary>
    const int Carelessness = 20;

    /// <summary>Chooses as well as the computer of the side that is asked can. That may take <see cref="LookAhead.Patience"/>.</summary>
    public static MatchAction Choose(MatchState match) => Choose(match, LookAhead.Patience);

    public static MatchAction Choose(MatchState match, TimeSpan patience)
    {
        var foresight = match.Setup.Teams[match.Request!.Team].Computer!.Value;
        // Whoever can count gives up a lost match.
        if (foresight > 0 && IsLost(match))
            return PlayByHabit(match);
        return new Dice($"attention {match.Setup.Seed} {match.LastId}").Chance(foresight)
            ? LookAhead.Choose(match, patience)
            : PlayLikeBeginner(match);
    }

    /// <summary>A good move at first sight, at once.</summary>
    public static MatchAction PlayByHabit(MatchState match)
    {
        var request = match.Request!;
        var side = new Side(match, request.Team);
        return request switch
        {
            { Moves: { } moves } => side.PlayWell(moves),
            { Kind: RequestKind.DiscardCard } => side.DiscardCheapest(request, mayKeep: match.Teams[request.Team].Hand.Count <= 3),
            _ => request.Answer(side.PickWell(request)),
        };
    }

    /// <summary>A sensible move that somebody makes who does not look closely.</summary>
    public static MatchAction PlayLikeBeginner(MatchState match)
    {
        var request = match.Request!;
        var side = new Side(match, request.Team);
        return request switch
        {
            { Moves: { } moves } => side.PlayWeakly(moves),
            { Kind: RequestKind.DiscardCard } => side.DiscardCheapest(request, mayKeep: true),
            // One card more is always a help, whichever it is.
            { Kind: RequestKind.PickCardsFromSelection } =>
                request.Answer(new Dice($"pick {match.Setup.Seed} {match.LastId}").Pick(request.Cards)),
            _ => request.Answer(side.PickWell(request)),
        };
    }

    /// <summary>Two goals can't be made up for in the last turn.</summary>
    static bool IsLost(MatchState match) =>
        match.Turn == MatchRules.Turns - 1 && match.Teams[1 - match.Request!.Team].Goals - match.Teams[match.Request.Team].Goals >= 2;

    /// <summary>The match as one of its teams looks at it.</summary>
    sealed class Side(MatchState match, int team)
    {
        readonly TeamState _own = match.Teams[team];
        readonly TeamState _other = match.Teams[1 - team];

        bool HasBall => match.Ball.Team == team;

        /// <summary>Without need, somebody with few cards rather keeps them.</summary>
        public DiscardCard DiscardCheapest(Request request, bool mayKeep) => new(request.Optional && mayKeep
            ? -1
            : request.Cards.MinBy(card => match.Card(card.Team, card.Card).Printed.Cost).Card);

        public MatchAction PlayWell(Moves moves)
        {
            if (match.Phase!.Fast)
                return (MatchAction?)BetterPass(moves) ?? new Yield();
            if (IsLost(match))
                return new Concede();
            return (HasBall ? BuildAttack(moves) : BuildDefence(moves)) ?? new Yield();
        }

        MatchAction? BuildAttack(Moves moves)
        {
            if (match.Carrier < 0 && Best(moves, match.Ball.Slot, card => card.Printed.Attack) is { } striker)
                return striker;
            var (slots, weakest, weakestDefence) = (_own.Slots, -1, int.MaxValue);
            for (var column = 0; column < Pitch.Columns; column++)
                if (slots[Pitch.Slot(column, 0)] < 0 && Facing(column) < weakestDefence)
                    (weakest, weakestDefence) = (Pitch.Slot(column, 0), Facing(column));
            if (weakest >= 0 && Best(moves, weakest, card => card.Printed.Attack + 0.7 * card.Printed.Defence) is { } support)
                return support;
            return (MatchAction?)Boost(moves) ?? (MatchAction?)Activate(moves) ?? BetterPass(moves);
        }

        MatchAction? BuildDefence(Moves moves)
        {
            if (moves.Goalkeepers != 0)
                return new PlaceGoalkeeper(MatchRules.Goalkeeper);
            var threatened = Pitch.Column(match.Ball.Slot);
            if (Activate(moves) is { } activation)
                return activation;
            foreach (var column in (ReadOnlySpan<int>)[threatened, 1, 0, 2])
            {
                if (CardValues.DefendingSlot(match, team, column) >= 0)
                    continue;
                var slot = Pitch.Slot(column, 0);
                if (column == threatened && Spare(moves, slot) is { } spare)
                    return spare;
                // In front of a goalkeeper only a better defender helps: he would take the duel off him.
                var least = _own.Goalkeeper < 0 ? -1 : CardValues.Defence(match, team, -1);
                if (Best(moves, slot, card =>
                    card.Printed.Defence <= least ? double.MinValue : card.Printed.Defence + 0.5 * card.Printed.Attack) is { } defender)
                    return defender;
            }
            return null;
        }

        /// <summary>The affordable card that is worth most on a slot; a worth of <see cref="double.MinValue"/> rules a card out.</summary>
        PlaceCard? Best(Moves moves, int slot, Func<MatchCard, double> worth)
        {
            var (best, bestWorth) = (-1, double.MinValue);
            foreach (var card in _own.Hand)
                if ((moves.Places[card] & 1 << slot) != 0 && worth(match.Card(team, card)) is var value && value > bestWorth)
                    (best, bestWorth) = (card, value);
            return best < 0 ? null : new(best, slot);
        }

        /// <summary>A card from a column with two, which can step over to an empty slot.</summary>
        MoveCard? Spare(Moves moves, int slot)
        {
            for (var column = 0; column < Pitch.Columns; column++)
            {
                var (front, back) = (_own.Slots[Pitch.Slot(column, 0)], _own.Slots[Pitch.Slot(column, 1)]);
                if (front >= 0 && back >= 0 && (moves.Steps[back] & 1 << slot) != 0)
                    return new(back, slot);
            }
            return null;
        }

        BoostSkill? Boost(Moves moves)
        {
            var (target, duplicate, attack) = (-1, -1, -1);
            foreach (var card in _own.Hand)
                foreach (var candidate in Pitch.Members(moves.Boosts[card]))
                    if (CardValues.Attack(match, team, _own.SlotOf(candidate)) is var value && value > attack)
                        (target, duplicate, attack) = (candidate, card, value);
            return target < 0 ? null : new(target, duplicate);
        }

        ActivateAbility? Activate(Moves moves)
        {
            foreach (var card in _own.Slots)
                if (card >= 0 && moves.Abilities[card] != 0)
                    foreach (var ability in Pitch.Members(moves.Abilities[card]))
                        if (IsWorthIt(match.Card(team, card).Abilities[ability]))
                            return new(card, match.Card(team, card).Abilities[ability].Id);
            return null;
        }

        /// <summary>More attack helps the side that attacks. A stun stops the attacker, unless he rests anyway.</summary>
        bool IsWorthIt(CardAbility ability) => ability.Kind == CardAbilityKind.Boost
            ? HasBall && match.Carrier >= 0 && _own.Cards[match.Carrier].Exhaustion == 0
            : !HasBall && match.Carrier >= 0 && _other.Cards[match.Carrier].Exhaustion == 0;

        PassBall? BetterPass(Moves moves)
        {
            if (match.Passes >= MostPasses)
                return null;
            var (best, bestOdds) = (-1, match.Carrier < 0 || _own.Cards[match.Carrier].Exhaustion > 0
                ? int.MinValue
                : Odds(match.Ball.Slot));
            foreach (var card in Pitch.Members(moves.Receivers))
                if (Odds(_own.SlotOf(card)) is var odds && odds > bestOdds)
                    (best, bestOdds) = (card, odds);
            return best < 0 ? null : new(best);
        }

        int Odds(int slot) => CardValues.Attack(match, team, slot) - Facing(Pitch.Column(slot));

        /// <summary>What an attack through a column meets; less than nothing when nobody stands there.</summary>
        int Facing(int column)
        {
            var slot = CardValues.DefendingSlot(match, 1 - team, column);
            return slot >= 0 || _other.Goalkeeper >= 0 ? CardValues.Defence(match, 1 - team, slot) : -5;
        }

        public CardReference[] PickWell(Request request)
        {
            var carrier = new CardReference(match.Ball.Team, match.Carrier);
            if (request.Cards.Contains(carrier))
                return [carrier];
            return [.. request.Cards.OrderByDescending(card =>
                match.Card(card.Team, card.Card) is var face ? face.Printed.Attack + face.Printed.Defence : 0).Take(request.Count)];
        }

        /// <summary>
        /// Plays like a beginner who knows the rules: somebody has the ball, somebody faces it, and no energy is left over. Who that is,
        /// and where the others stand, is left to chance.
        /// </summary>
        public MatchAction PlayWeakly(Moves moves)
        {
            var dice = new Dice($"beginner {match.Setup.Seed} {match.LastId}");
            if (match.Phase!.Fast)
                return Pass() ?? new Yield();
            int[] cards = [.. _own.Hand.Where(card => moves.Places[card] != 0)];
            int[] open = HasBall ? [] : OpenColumns();
            // The goalkeeper faces everybody, and a man can step over to the ball for nothing. Only somebody who must be paid comes first.
            if (moves.Goalkeepers != 0 && (!Array.Exists(open, IsBallHere) || cards.Length == 0 || CanStepToBall()
                || Array.Exists(cards, card => Cost(card) + Cost(MatchRules.Goalkeeper) <= _own.Energy)))
                return new PlaceGoalkeeper(MatchRules.Goalkeeper);
            foreach (var column in open)
            {
                var slots = Pitch.SlotsOf(column);
                if ((Fetch(column) ?? Place(slots) ?? (IsBallHere(column) ? Move(slots) : null)) is { } defender)
                    return defender;
            }
            // A goal clears the pitch, and the energy is needed for the kick-off after it.
            var isGoalNear = _own.Goalkeeper >= 0
                || HasBall && match.IsOnOwnLine(1 - team) && match.Carrier >= 0 && _own.Cards[match.Carrier].Exhaustion == 0;
            return (HasBall && match.Carrier < 0 ? Place(1 << match.Ball.Slot) ?? Move(1 << match.Ball.Slot) : null)
                ?? (isGoalNear ? null : Place(EmptyColumns()) ?? Place(Pitch.AllSlots)) ?? Pass() ?? new Yield();

            MatchAction? Place(int slots)
            {
                int[] free = [.. Pitch.Members(slots).Where(slot => _own.Slots[slot] < 0)];
                return free.Length == 0 || cards.Length == 0 ? null
                    : new PlaceCard(Pick(LeavingEnergy(open.Length - 1)), dice.Pick(free));
            }

            bool CanStepToBall() => Move(Pitch.SlotsOf(Pitch.Column(match.Ball.Slot))) is not null;

            MatchAction? Fetch(int column) => Move(Pitch.SlotsOf(column), IsSpare);

            MatchAction? Move(int slots, Func<int, bool>? mayLeave = null)
            {
                int[] movable =
                    [.. _own.Slots.Where(card => card >= 0 && (moves.Steps[card] & slots) != 0 && mayLeave?.Invoke(card) != false)];
                if (movable.Length == 0)
                    return null;
                var card = Pick(movable);
                return new MoveCard(card, Pitch.Members(moves.Steps[card] & slots).First());
            }

            MatchAction? Pass()
            {
                int[] receivers = [.. Pitch.Members(moves.Receivers)];
                if (match.Passes > 0 || receivers.Length == 0)
                    return null;
                var receiver = Pick(receivers);
                return match.Carrier < 0 || _own.Cards[match.Carrier].Exhaustion > 0 || Look(receiver) > Look(match.Carrier)
                    ? new PassBall(receiver) : null;
            }

            // The better of two that come to mind.
            int Pick(int[] some) => new[] { dice.Pick(some), dice.Pick(some) }.MaxBy(Look);

            int Look(int card) => match.Card(team, card).Printed is var face && HasBall ? face.Attack : face.Defence;

            // Two cheap cards guard more than a good one. A zonal marker does the work of one of them.
            int[] LeavingEnergy(int others)
            {
                int[] cheap =
                    [.. cards.Where(card => IsEnough(card, match.Card(team, card).Has(CardAbilityKind.ZonalMarking) ? others - 1 : others))];
                return cheap.Length > 0 ? cheap : LeavingEnergy(others - 1);
            }

            bool IsEnough(int card, int others) => cards.Length > others
                && Cost(card) + cards.Where(other => other != card).Select(Cost).Order().Take(others).Sum() <= _own.Energy;
        }

        /// <summary>
        /// The columns without a defender that need one, as far as a beginner sees them: the ball's, and those that a last pass can reach.
        /// Now and then he overlooks one of these, but not the same every time.
        /// </summary>
        int[] OpenColumns()
        {
            var (ball, dice) = (Pitch.Column(match.Ball.Slot), new Dice($"glance {match.Setup.Seed} {match.Turn}"));
            var others = Enumerable.Range(0, Pitch.Columns).Where(column => column != ball && IsInDanger(column)).ToList();
            dice.Shuffle(others);
            if (IsAttacked(ball) && !match.IsOnOwnLine(team) && dice.Chance(Carelessness))
                others = [.. others.Skip(1)];
            return [.. others.Prepend(ball).Where(column => CardValues.DefendingSlot(match, team, column) < 0)];
        }

        bool IsBallHere(int column) => column == Pitch.Column(match.Ball.Slot);

        bool IsAttacked(int column) => CardValues.CanAttackThrough(match, 1 - team, column);

        /// <summary>Whether an attack through a column without men would meet nobody.</summary>
        bool IsInDanger(int column) => _own.Goalkeeper < 0 && IsAttacked(column);

        /// <summary>Whether a card's column does without it.</summary>
        bool IsSpare(int card) => Pitch.Column(_own.SlotOf(card)) is var column
            && (Pitch.Members(Pitch.SlotsOf(column)).All(slot => _own.Slots[slot] >= 0) || !IsBallHere(column) && !IsInDanger(column));

        int EmptyColumns() =>
            Enumerable.Range(0, Pitch.Columns).Where(column => CardValues.DefendingSlot(match, team, column) < 0).Sum(Pitch.SlotsOf);

        int Cost(int card) => match.Card(team, card).Printed.Cost;
    }
}

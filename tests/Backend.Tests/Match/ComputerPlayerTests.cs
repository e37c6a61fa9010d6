/*
 * Plays seeded matches straight through MatchRules, without a server, and checks what the computer
 * opponent decides: its moves, its level and its deck. Start begins a match and kicks it off, and
 * Middle plays one on by habit until the third turn. The tests that follow whole matches ask for a
 * move, hold it against the state it was chosen in, and then hand it to MatchRules.Rehearse, which
 * changes that same match. Checks on a move therefore have to stand before Rehearse. Because the
 * matches come from seeds, a failure can be played again.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

public sealed class ComputerPlayerTests
{
    /// <summary>
    /// An hour is long enough for the search to end by itself. With a short limit two equal
    /// positions could get different moves, only because the machine was busier the second time.
    /// </summary>
    static readonly TimeSpan NoHurry = TimeSpan.FromHours(1);

    [Fact]
    public void It_knows_no_more_than_everybody_sees()
    {
        var dice = new Dice("secrets");
        for (var seed = 0; seed < 8; seed++)
        {
            var match = Middle(seed);
            var team = match.Request!.Team;
            var move = LookAhead.Choose(match, NoHurry);

            // The same match as far as anybody can see: with another hand, other decks and other luck.
            var other = match.Clone();
            // Teams are numbered 0 and 1, so 1 - team is the other one.
            var opponent = other.Teams[1 - team];
            // Hand and deck are pooled and copied before the hand is emptied. With four cards
            // besides the goalkeeper in the hand and ten in the deck, the pool holds fourteen:
            // after the shuffle the first four are the new hand and the other ten the new deck.
            // The number of cards in the hand is visible, so it has to stay the same.
            var hidden = opponent.Hand.Concat(opponent.Deck).Where(card => card != MatchRules.Goalkeeper).ToList();
            var held = opponent.Hand.RemoveAll(card => card != MatchRules.Goalkeeper);
            dice.Shuffle(hidden);
            hidden.Take(held).ToList().ForEach(opponent.AddToHand);
            opponent.Deck.Clear();
            opponent.Deck.AddRange(hidden.Skip(held));
            dice.Shuffle(other.Teams[team].Deck);
            other.Random = dice.State;
            // If the shuffle had dealt the same hand again, equal moves would prove nothing.
            Assert.False(match.Teams[1 - team].Hand.SequenceEqual(opponent.Hand));
            Assert.Equal(move, LookAhead.Choose(other, NoHurry));
        }
    }

    [Fact]
    public void Without_time_to_think_it_moves_all_the_same()
    {
        for (var seed = 0; seed < 50; seed++)
        {
            var match = Middle(seed);
            Assert.Equal(ComputerPlayer.PlayByHabit(match), LookAhead.Choose(match, TimeSpan.Zero));
        }
    }

    [Fact]
    public void A_beginner_always_has_somebody_on_the_ball_or_before_it()
    {
        // The loop has no step of its own: Rehearse at its end brings the match forward until
        // there is a result.
        for (var seed = 0; seed < 200; seed++)
            for (var match = Start(seed); match.Result is null;)
            {
                var move = ComputerPlayer.PlayLikeBeginner(match);
                if (move is Yield && !match.Phase!.Fast)
                {
                    var (team, ball) = (match.Request!.Team, match.Ball);
                    // A set of slots as bits. With his own ball only the ball's slot counts, so
                    // slot 4 gives 1 << 4 = 16; against the opponent's ball, any slot of its
                    // column will do.
                    var slots = ball.Team == team ? 1 << ball.Slot : Pitch.SlotsOf(Pitch.Column(ball.Slot));
                    // Either somebody stands there already, or none of the offered places and
                    // steps leads there, so that he had no choice.
                    Assert.True((ball.Team == team ? match.Carrier : CardValues.DefendingSlot(match, team, Pitch.Column(ball.Slot))) >= 0
                        || match.Request.Moves!.Places.Concat(match.Request.Moves.Steps).All(places => (places & slots) == 0), $"{seed}");
                }
                MatchRules.Rehearse(match, move);
            }
    }

    [Fact]
    public void Opponents_get_better_from_the_training_to_the_first_league()
    {
        // From the weakest to the strongest. League 1 is the top one, so the range of leagues is
        // reversed to run from the lowest up to it.
        ComputerLevel[] way =
        [
            ComputerLevel.Of(GameMode.Training, 1, 5), ComputerLevel.Of(GameMode.Friendly, 1, 0),
            .. Enumerable.Range(1, Leagues.Lowest).Reverse().Select(league => ComputerLevel.Of(GameMode.Competitive, league, 0)),
        ];
        Assert.Equal(ComputerLevel.Climb, way);
        // Zipping the list with itself, shifted by one, pairs each level with the next. Foresight
        // has to rise at each step, while the highest tier may stay the same.
        Assert.All(way.Zip(way.Skip(1)), step =>
            Assert.True(step.First.Foresight < step.Second.Foresight && step.First.HighestTier <= step.Second.HighestTier));
    }

    [Fact]
    public void Friendlies_get_harder_from_the_second_win_on_and_easier_after_defeats()
    {
        var form = 0;
        // The numbers are positions in Climb after each match: three wins lead to 1, 2 and 3, a
        // defeat to 2, the draw changes nothing, four defeats give 1, 1, 0, 0, and the last win 1.
        // The lambda carries the form along, so the matches have to be gone through in order and
        // once.
        Assert.Equal([1, 2, 3, 2, 2, 1, 1, 0, 0, 1], "WWWLDLLLLW".Select(match =>
        {
            form = ComputerLevel.FormAfter(
                form, match switch { 'W' => MatchOutcome.Won, 'L' => MatchOutcome.Lost, _ => MatchOutcome.Drawn });
            return ComputerLevel.Climb.ToList().IndexOf(ComputerLevel.Of(GameMode.Friendly, Leagues.Lowest, form));
        }));
        for (var wins = 0; wins < 30; wins++)
            form = ComputerLevel.FormAfter(form, MatchOutcome.Won);
        Assert.Equal(ComputerLevel.Climb[^1], ComputerLevel.Of(GameMode.Friendly, Leagues.Lowest, form));
        // One defeat after thirty wins already leads a step down, so wins beyond the top are not
        // saved up.
        Assert.Equal(ComputerLevel.Climb[^2], ComputerLevel.Of(GameMode.Friendly, 1, ComputerLevel.FormAfter(form, MatchOutcome.Lost)));
    }

    [Fact]
    public void A_beginner_keeps_a_card_for_the_column_that_a_last_pass_can_reach()
    {
        var (open, guarded) = (0, 0);
        for (var seed = 0; seed < 300; seed++)
            for (var match = Start(seed); match.Result is null;)
            {
                var team = match.Request!.Team;
                var move = ComputerPlayer.PlayLikeBeginner(match);
                // Only a yield in a phase that isn't fast shows what he leaves behind. The ball's
                // own column is left out, as the other columns are the ones a pass would open.
                if (move is Yield && !match.Phase!.Fast && match.Ball.Team != team)
                    for (var column = 0; column < Pitch.Columns; column++)
                        if (column != Pitch.Column(match.Ball.Slot) && CardValues.CanAttackThrough(match, 1 - team, column))
                            _ = CardValues.DefendingSlot(match, team, column) >= 0 || match.Teams[team].Goalkeeper >= 0 ? guarded++ : open++;
                MatchRules.Rehearse(match, move);
            }
        // A proportion, since single columns may stay open: with 10 open ones, at least 31 have to
        // be guarded.
        Assert.True(guarded > 3 * open, $"{guarded} columns guarded, {open} open");
    }

    /// <summary>The ball is with somebody who rests in the middle of their line, and there is a striker on the left to pass it to.</summary>
    [Theory]
    [InlineData(false, 1, false, true)]
    [InlineData(false, 2, true, true)]
    [InlineData(true, 1, true, true)]
    public void A_beginner_guards_the_ball_and_as_many_strikers_as_he_can(bool isOnGoalLine, int guards, bool isLeftGuarded, bool isBallGuarded)
    {
        for (var seed = 0; seed < 20; seed++)
        {
            var match = Start(seed);
            var side = match.Teams[1];
            var (left, middle, right) = (Pitch.Slot(0, 0), Pitch.Centre, Pitch.Slot(2, 0));
            (match.Teams[0].Slots[left], match.Teams[0].Slots[middle], match.Ball) = (1, 2, new(0, middle, BallMovement.Reset));
            match.Teams[0].Cards[2].Exhaustion = 1;
            // Three cards of equal cost, two for the hand and one for the goal line. As the costs
            // are equal, the energy of guards times the cost pays for just that many of them: at
            // cost 3 and one guard, 3 energy for one card. Cards with zonal marking are left out,
            // so that none guards more than expected.
            var cards = Enumerable.Range(1, MatchRules.DeckSize - 1).Where(card => !match.Card(1, card).Has(CardAbilityKind.ZonalMarking))
                .GroupBy(card => match.Card(1, card).Printed.Cost).First(equals => equals.Count() > 2).ToList();
            (side.Hand, side.Energy) = ([MatchRules.Goalkeeper, .. cards.Take(2)], guards * match.Card(1, cards[0]).Printed.Cost);
            // The chosen cards leave the deck, or they would be in two places at once.
            side.Deck = [.. side.Deck.Except(cards)];
            if (isOnGoalLine)
                (match.FieldPosition, side.Slots[right]) = (MatchRules.FieldHalfLength, cards[2]);
            match.Phase = new("phase", 1, Fast: false, CanPlayGoalkeeper: isOnGoalLine);
            // The moves are worked out from the board, the hand, the energy and the phase, so this
            // comes after all of them are set.
            match.Request = new("request", 1, RequestKind.ChooseAction) { Moves = Moves.Of(match, 1) };

            while (ComputerPlayer.PlayLikeBeginner(match) is var move and not Yield)
                MatchRules.Rehearse(match, move);
            // On the left the goalkeeper counts as a guard too, but the ball in the middle needs a
            // defender.
            Assert.Equal((isLeftGuarded, isBallGuarded),
                (CardValues.DefendingSlot(match, 1, 0) >= 0 || side.Goalkeeper >= 0, CardValues.DefendingSlot(match, 1, 1) >= 0));
        }
    }

    [Fact]
    public void A_beginner_takes_what_his_abilities_offer()
    {
        var (cards, stuns) = (0, 0);
        for (var seed = 0; seed < 200; seed++)
            for (var match = Start(seed); match.Result is null;)
            {
                // He sets off nothing by himself.
                var move = match.Request!.Moves is null ? ComputerPlayer.PlayLikeBeginner(match) : ComputerPlayer.PlayByHabit(match);
                // Picks from a selection are counted apart from picks made while the other team
                // has the ball, which have to hit the carrier.
                if (move is PickCards { Kind: RequestKind.PickCardsFromSelection, Cards: var taken })
                {
                    Assert.Single(taken);
                    cards++;
                }
                else if (move is PickCards { Cards: var stunned } && match.Ball.Team != match.Request.Team)
                {
                    Assert.Equal(new CardReference(match.Ball.Team, match.Carrier), Assert.Single(stunned));
                    stuns++;
                }
                MatchRules.Rehearse(match, move);
            }
        // Without this the test would also pass if no such offer had ever come up.
        Assert.True(cards > 0 && stuns > 0, $"{cards} cards, {stuns} stuns");
    }

    [Fact]
    public void Against_a_deck_of_defenders_the_computer_brings_an_ordinary_one_at_the_same_cost()
    {
        var season = CardGenerator.Generate(2);
        var playable = season.Where(card => card.IsPlayable).ToList();
        List<Card> deck =
        [
            playable.First(card => card.IsGoalkeeper),
            .. playable.Where(card => card.Position == CardPosition.Defender).Take(MatchRules.DeckSize - 1),
        ];
        var computer = ComputerDeck.Against(deck, season, new("deck"));
        Assert.Equal(Starter.Positions, computer.CountBy(card => card.Position).ToDictionary());
        // Compared one by one, so each card costs as much as the one at the same place in the
        // given deck.
        Assert.Equal(deck.Select(card => card.Cost), computer.Select(card => card.Cost));
    }

    /// <summary>
    /// The 0 is the time in Unix seconds at which the match is kicked off. It is fixed, so a seed
    /// gives the same match again.
    /// </summary>
    static MatchState Start(int seed) => MatchRules.KickOff(MatchRules.Begin(TestMatch.Random(seed)).State, 0).State;

    /// <summary>A match in its third turn, where somebody may choose among moves.</summary>
    static MatchState Middle(int seed)
    {
        var match = Start(seed);
        // A request without moves asks for a pick of cards, so that is played past as well.
        while (match.Turn < 3 || match.Request!.Moves is null)
            MatchRules.Rehearse(match, ComputerPlayer.PlayByHabit(match));
        return match;
    }
}

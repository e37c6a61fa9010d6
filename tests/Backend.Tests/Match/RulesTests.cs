using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>Single rules, each in a small situation of its own: cards without skills, so that only the printed values count.</summary>
public sealed class RulesTests
{
    const int Striker = 1;
    const int Defender = 2;
    const int Mate = 3;
    const int Left = 0;
    const int Centre = Pitch.Centre;
    const int Right = 2 * Pitch.Rows;

    [Theory]
    [InlineData(9, 3, 0, 1, 0, 0, 0, true, false)] // Won: a step towards the goal, the defender goes.
    [InlineData(10, 3, 0, 1, 0, 0, 1, true, false)] // By seven and more it was a foul.
    [InlineData(3, 8, 0, 0, 1, 0, 0, false, true)] // Lost: the defender has the ball.
    [InlineData(4, 4, 0, 0, 0, 0, 0, true, true)] // Equal: nothing happens.
    [InlineData(8, 3, 1, 0, 1, 1, 0, false, false)] // From the goal line it is a goal, and all go back.
    [InlineData(3, 8, 1, 0, 1, 0, 0, false, true)] // Stopped on the line: play goes back to midfield.
    public void An_attack_compares_two_cards(
        int attack, int defence, int from, int to, int ball, int goals, int strikes, bool strikerStays, bool defenderStays)
    {
        var match = Situation(striker => striker with { Attack = attack }, defender => defender with { Defence = defence });
        match.FieldPosition = from;
        var after = EndTurn(match);
        Assert.Equal((to, ball, goals, strikes), (after.FieldPosition, after.Ball.Team, after.Teams[0].Goals, after.Teams[1].Strikes));
        Assert.Equal((strikerStays, defenderStays), (after.Teams[0].SlotOf(Striker) >= 0, after.Teams[1].SlotOf(Defender) >= 0));
    }

    [Fact]
    public void Whoever_came_through_rests_a_whole_turn()
    {
        Assert.Equal(1, EndTurn(Situation(striker => striker with { Attack = 8 })).Teams[0].Cards[Striker].Exhaustion);
    }

    [Fact]
    public void Whoever_has_spent_all_on_a_goal_can_still_defend_the_kick_off_after_it()
    {
        var match = Situation(striker => striker with { Attack = 8 }, defender => defender with { Defence = 3 });
        (match.FieldPosition, match.Teams[0].Energy) = (1, 0);
        Assert.Equal(MatchRules.OpeningEnergy, EndTurn(match).Teams[0].Energy);
    }

    [Fact]
    public void The_goalkeeper_stands_on_his_line_and_no_longer()
    {
        var match = Situation(striker => striker with { Attack = 5 });
        match.Teams[1].Slots[Centre] = -1;
        match.Teams[1].DiscardPile.Add(Defender);
        match.FieldPosition = 1;
        match = Ask(match);
        var placed = Accept(match, new PlaceGoalkeeper(MatchRules.Goalkeeper));
        Assert.Equal(MatchRules.Goalkeeper, placed.Teams[1].Goalkeeper);
        // The goalkeeper's 6 hold against 5; he catches the ball and goes back to the hand.
        var after = EndTurn(placed);
        Assert.Equal((0, 0, 1, Pitch.GoalKick), (after.Teams[0].Goals, after.FieldPosition, after.Ball.Team, after.Ball.Slot));
        Assert.Contains(MatchRules.Goalkeeper, after.Teams[1].Hand);
    }

    [Fact]
    public void An_attack_without_opponent_strength_or_ball_is_skipped()
    {
        var undefended = Situation();
        undefended.Teams[1].Slots[Centre] = -1;
        undefended.Teams[1].DiscardPile.Add(Defender);
        Assert.Equal(1, EndTurn(undefended).FieldPosition);

        var exhausted = Situation();
        exhausted.Teams[0].Cards[Striker].Exhaustion = 1;
        var rested = EndTurn(exhausted);
        Assert.Equal((0, 0), (rested.FieldPosition, rested.Teams[0].Cards[Striker].Exhaustion));

        var loose = Situation();
        loose.Teams[0].Slots[Centre] = -1;
        loose.Teams[0].DiscardPile.Add(Striker);
        Assert.Equal(new Ball(1, Centre, BallMovement.Recover), EndTurn(loose).Ball);
        // Left lying in front of a goal it brings play back to midfield, as if it had been won in a duel.
        loose.FieldPosition = 1;
        Assert.Equal(0, EndTurn(loose).FieldPosition);
    }

    [Fact]
    public void Nobody_passes_for_ever()
    {
        var match = Situation();
        match.Teams[0].Slots[Left] = Mate;
        match.Teams[0].Deck.Remove(Mate);
        match = AskAttackers(match);
        for (var pass = 0; pass < Moves.MostPasses; pass++)
            match = Accept(match, new PassBall(pass % 2 == 0 ? Mate : Striker));
        Assert.Equal((0, true), (match.Request!.Moves!.Receivers, match.Request.Moves.CanYield));
    }

    [Theory]
    [InlineData(CardAbilityKind.Support, 0, 1)]
    [InlineData(CardAbilityKind.Leadership, 1, 0)]
    public void A_mate_beside_makes_a_card_better(CardAbilityKind kind, int attack, int defence)
    {
        var match = Situation(mate: mate => mate with { Abilities = [Ability(kind)] });
        match.Teams[0].Slots[Left] = Mate;
        Assert.Equal((5 + attack, 5 + defence), (CardValues.Attack(match, 0, Centre), CardValues.Defence(match, 0, Centre)));
    }

    [Fact]
    public void Abilities_of_the_duellists_count()
    {
        Assert.Equal(4, CardValues.Attack(
            Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.ManMarking)] }), 0, Centre));

        var resilient = EndTurn(Situation(striker => striker with { Attack = 1, Abilities = [Ability(CardAbilityKind.Resilience)] }));
        Assert.Equal((Centre, 1), (resilient.Teams[0].SlotOf(Striker), resilient.Teams[0].Cards[Striker].Exhaustion));
        Assert.Equal(1, resilient.Teams[0].Feats[(int)Feat.AbilityUsed]);
        // Once: the next duel that he loses sends him off.
        (resilient.Ball, resilient.Teams[0].Cards[Striker].Exhaustion) = (new(0, Centre, BallMovement.Reset), 0);
        Assert.Equal(-1, EndTurn(Ask(resilient)).Teams[0].SlotOf(Striker));

        // Both have been given their energy by then: the winner of the attack has the ball and begins.
        var plain = EndTurn(Situation(striker => striker with { Attack = 8 }));
        var champion = EndTurn(Situation(striker => striker with { Attack = 8, Abilities = [Ability(CardAbilityKind.Champion)] }));
        Assert.Equal((1, -1), (champion.Teams[0].Energy - plain.Teams[0].Energy, champion.Teams[1].Energy - plain.Teams[1].Energy));
        Assert.Equal((0, 1), (plain.Teams[0].Feats[(int)Feat.AbilityUsed], champion.Teams[0].Feats[(int)Feat.AbilityUsed]));

        // From the hand as well.
        var shot = Situation(striker => striker with { Attack = 6 }, goalkeeper: card => card with
        {
            Abilities = [Ability(CardAbilityKind.Shotblocker)],
        });
        shot.FieldPosition = 1;
        Assert.Equal(0, EndTurn(shot).Teams[0].Goals);

        // The goalkeeper plays as well.
        var teamwork = Situation(defender: defender => defender with { Club = "Club 0", Abilities = [Ability(CardAbilityKind.Teamwork)] });
        Assert.Equal(5, CardValues.Defence(teamwork, 1, Centre));
        teamwork.Teams[1].Goalkeeper = MatchRules.Goalkeeper;
        Assert.Equal(6, CardValues.Defence(teamwork, 1, Centre));
    }

    /// <summary>The goalkeeper's defence is 6.</summary>
    [Theory]
    [InlineData(5, 5, false, Left)]
    [InlineData(4, 5, false, Right)]
    [InlineData(6, 5, true, -1)]
    [InlineData(5, 7, true, Right)]
    public void An_empty_column_is_defended_by_the_best_of_those_who_guard_it(int left, int right, bool hasGoalkeeper, int expected)
    {
        static Card Marker(Card card, int defence) => card with { Defence = defence, Abilities = [Ability(CardAbilityKind.ZonalMarking)] };
        var match = Situation(defender: card => Marker(card, left), other: card => Marker(card, right));
        (match.Teams[1].Slots[Left], match.Teams[1].Slots[Centre], match.Teams[1].Slots[Right]) = (Defender, -1, Mate);
        match.Teams[1].Goalkeeper = hasGoalkeeper ? MatchRules.Goalkeeper : -1;
        Assert.Equal(expected, CardValues.DefendingSlot(match, 1, Pitch.Column(Centre)));
    }

    [Fact]
    public void A_goalkeeper_uses_his_ability_when_he_comes_on()
    {
        var match = Situation(goalkeeper: card => card with { Abilities = [Ability(CardAbilityKind.Revitalizer)] });
        (match.FieldPosition, match.Teams[1].Cards[Defender].Exhaustion) = (1, 2);
        Assert.Equal(0, Accept(Ask(match), new PlaceGoalkeeper(MatchRules.Goalkeeper)).Teams[1].Cards[Defender].Exhaustion);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_stunned_card_rests_this_turn_and_the_next_however_long_it_had_to_rest(int exhaustion)
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.Stun)] });
        match.Teams[0].Cards[Striker].Exhaustion = exhaustion;
        match = Accept(Ask(match), new ActivateAbility(Defender, Ability(CardAbilityKind.Stun).Id));
        match = EndTurn(Accept(match, new PickCards(RequestKind.PickActiveCards, [new(0, Striker)])));
        Assert.Equal(1, match.Teams[0].Cards[Striker].Exhaustion);
    }

    [Fact]
    public void A_surge_is_for_the_side_with_the_ball()
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.Boost)] });
        Assert.Equal(0, match.Request!.Moves!.Abilities[Defender]);
        match.Ball = new(1, Centre, BallMovement.Reset);
        Assert.NotEqual(0, Ask(match).Request!.Moves!.Abilities[Defender]);
    }

    [Fact]
    public void A_surge_works_once_a_match_and_for_one_round()
    {
        var match = AskAttackers(Situation(striker => striker with { Abilities = [Ability(CardAbilityKind.Boost)] }));
        match = Accept(match, new ActivateAbility(Striker, Ability(CardAbilityKind.Boost).Id));
        match = Accept(match, new PickCards(RequestKind.PickActiveCards, [new(0, Striker)]));
        var side = match.Teams[0];
        Assert.Equal((3, 3, 0), (side.Energy, side.Cards[Striker].ExtraAttack, match.Request!.Moves!.Abilities[Striker]));
        var rested = EndRound(match).Teams[0].Cards[Striker];
        Assert.Equal((0, 1), (rested.ExtraAttack, rested.Used));
    }

    [Fact]
    public void What_a_pass_sets_off_happens_once_a_round()
    {
        var match = Situation(mate: mate => mate with
        {
            Abilities = [Ability(CardAbilityKind.FirstTouch), Ability(CardAbilityKind.TikiTaka)],
        });
        match.Teams[0].Slots[Left] = Mate;
        match.Teams[0].Deck.Remove(Mate);
        match = AskAttackers(match);
        foreach (var receiver in (int[])[Mate, Striker, Mate])
            match = Accept(match, new PassBall(receiver));
        Assert.Equal((2, 4), (match.Teams[0].Cards[Mate].ExtraAttack, match.Teams[1].Energy));
        var rested = EndRound(match).Teams[0].Cards[Mate];
        Assert.Equal((0, 0), (rested.ExtraAttack, rested.Used));
    }

    [Theory]
    [InlineData(CardAbilityKind.Leadership, 8)]
    [InlineData(CardAbilityKind.Captain, 9)]
    public void A_captain_brings_more_energy_when_his_side_begins_its_turn(CardAbilityKind kind, int energy)
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(kind)] });
        Assert.Equal(energy, EndTurn(AskAttackers(match)).Teams[1].Energy);
    }

    [Fact]
    public void A_deployed_card_brings_the_one_that_is_picked()
    {
        var match = Situation(mate: mate => mate with { Abilities = [Ability(CardAbilityKind.Deploy)] });
        match.Teams[0].Deck.Remove(Mate);
        match.Teams[0].AddToHand(Mate);
        match = Accept(AskAttackers(match), new PlaceCard(Mate, Left));
        var wanted = match.Request!.Cards[1];
        Assert.Contains(wanted.Card, Accept(match, new PickCards(RequestKind.PickCardsFromSelection, [wanted])).Teams[0].Hand);
    }

    [Theory]
    [InlineData(CardAbilityKind.Leadership, 0)]
    [InlineData(CardAbilityKind.LongBall, 1 << Mate)]
    public void Only_a_long_ball_reaches_the_far_column(CardAbilityKind kind, int receivers)
    {
        var match = Situation(striker => striker with { Abilities = [Ability(kind)] });
        (match.Teams[0].Slots[Left], match.Teams[0].Slots[Centre], match.Teams[0].Slots[Right]) = (Striker, -1, Mate);
        match.Ball = new(0, Left, BallMovement.Reset);
        Assert.Equal(receivers, AskAttackers(match).Request!.Moves!.Receivers);
    }

    [Theory]
    [InlineData(CardAbilityKind.Leadership, 4)]
    [InlineData(CardAbilityKind.RemovePositionPenalty, 5)]
    public void Only_a_deep_threat_attacks_from_the_back_row_as_well_as_from_the_front(CardAbilityKind kind, int attack)
    {
        var match = Situation(striker => striker with { Abilities = [Ability(kind)] });
        (match.Teams[0].Slots[Centre], match.Teams[0].Slots[Centre + 1]) = (-1, Striker);
        Assert.Equal(attack, CardValues.Attack(match, 0, Centre + 1));
    }

    [Fact]
    public void A_card_that_moves_rests_then_and_leaves_the_ball_where_it_is()
    {
        var match = Situation();
        match.Teams[0].Slots[Left] = Mate;
        match.Teams[0].Deck.Remove(Mate);
        match = AskAttackers(match);
        Assert.Equal(1 << Left + 1, match.Request!.Moves!.Steps[Mate] & (1 << Centre | 1 << Left + 1));
        Assert.Equal(1, Accept(match, new MoveCard(Mate, Left + 1)).Teams[0].Cards[Mate].Exhaustion);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1 << MatchRules.Goalkeeper)]
    public void A_goalkeeper_comes_on_only_before_his_own_goal(int fieldPosition, int goalkeepers)
    {
        var match = Situation();
        match.FieldPosition = fieldPosition;
        Assert.Equal(goalkeepers, EndTurn(AskAttackers(match)).Request!.Moves!.Goalkeepers);
    }

    [Theory]
    [InlineData("Arden", 0)]
    [InlineData("Vell", 1 << Striker)]
    public void Only_another_card_of_the_same_footballer_boosts_one(string surname, int boosted)
    {
        var match = Situation(
            striker => striker with { FirstName = "Tom", SecondName = "Vell" },
            mate: mate => mate with { FirstName = "Tom", SecondName = surname });
        match.Teams[0].Deck.Remove(Mate);
        match.Teams[0].AddToHand(Mate);
        Assert.Equal(boosted, AskAttackers(match).Request!.Moves!.Boosts[Mate]);
    }

    /// <summary>The card stands alone, with somebody beside it, or in the back row behind the ball's slot.</summary>
    [Theory]
    [InlineData(CardAbilityKind.Support, false, true, false)]
    [InlineData(CardAbilityKind.Leadership, false, true, false)]
    [InlineData(CardAbilityKind.LongBall, true, true, false)]
    [InlineData(CardAbilityKind.RemovePositionPenalty, false, false, true)]
    [InlineData(CardAbilityKind.ManMarking, true, true, true)]
    [InlineData(CardAbilityKind.Captain, true, true, true)]
    public void An_ability_that_lasts_is_active_only_while_it_works(CardAbilityKind kind, bool alone, bool beside, bool behind)
    {
        var match = Situation(striker => striker with { Abilities = [Ability(kind)] });
        Assert.Equal(alone, IsActive());
        match.Teams[0].Slots[Left] = Mate;
        Assert.Equal(beside, IsActive());
        (match.Teams[0].Slots[Left], match.Teams[0].Slots[Centre], match.Teams[0].Slots[Centre + 1]) = (-1, -1, Striker);
        Assert.Equal(behind, IsActive());

        bool IsActive()
        {
            var team = (DocumentObject)((object?[])MatchDocument.Of(match, [])["teams"]!)[0]!;
            var card = (DocumentObject)((object?[])team["cards"]!)[Striker]!;
            return (string?)((DocumentObject)((DocumentObject)card["abilities"]!)[Ability(kind).Id]!)["activeType"] == "active";
        }
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void An_ability_that_changes_nothing_is_not_announced(int energy, bool isAnnounced)
    {
        var match = Situation(mate: mate => mate with { Abilities = [Ability(CardAbilityKind.TikiTaka)] });
        match.Teams[0].Slots[Left] = Mate;
        match.Teams[0].Deck.Remove(Mate);
        match.Teams[1].Energy = energy;

        var documents = MatchRules.Act(AskAttackers(match), 0, match.Request!.Id, new PassBall(Mate), 0).Documents;

        var ability = documents.Select(document => document["activeAbility"]).OfType<DocumentObject>().First();
        Assert.Equal(isAnnounced, ability["showBanner"]);
    }

    [Theory]
    [InlineData(-1, 5)]
    [InlineData(16, 4)]
    public void A_playmaker_brings_a_card_whether_or_not_another_goes(int discarded, int hand)
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.Playmaker)] });
        match.Teams[1].Slots[Centre] = -1;
        match.Teams[1].Hand.Add(Defender);

        match = Accept(Accept(Ask(match), new PlaceCard(Defender, Centre)), new DiscardCard(discarded));

        Assert.Equal(hand, match.Teams[1].Hand.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_playmaker_who_was_the_last_card_of_the_hand_brings_one_without_a_question(bool isDeckEmpty)
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.Playmaker)] });
        match.Teams[1].Slots[Centre] = -1;
        match.Teams[1].DiscardPile.AddRange(match.Teams[1].Hand[1..]);
        match.Teams[1].Hand = [MatchRules.Goalkeeper, Defender];
        if (isDeckEmpty)
            match.Teams[1].Deck.Clear();

        var change = MatchRules.Act(Ask(match), 1, match.Request!.Id, new PlaceCard(Defender, Centre), 0);

        Assert.Equal((RequestKind.ChooseAction, 2), (change.State.Request!.Kind, change.State.Teams[1].Hand.Count));
        // The ribbon comes with the card, not with the discard pile that is shuffled into the deck before.
        Assert.NotNull(change.Documents[^1]["activeAbility"]);
    }

    [Fact]
    public void Resilience_is_announced_after_the_result_that_closes_the_duel()
    {
        var match = Situation(striker => striker with { Attack = 1, Abilities = [Ability(CardAbilityKind.Resilience)] });
        var documents = MatchRules.Act(match, 1, match.Request!.Id, new Yield(), 0).Documents.ToList();
        var duel = documents.FindIndex(document => document["attack"] is not null);
        Assert.Equal(duel + 2, documents.FindIndex(document => document["activeAbility"] is not null));
    }

    [Fact]
    public void Whoever_steps_in_from_the_next_column_is_announced_before_the_duel()
    {
        var match = Situation(defender: defender => defender with { Abilities = [Ability(CardAbilityKind.ZonalMarking)] });
        Assert.DoesNotContain(Turn(), document => document["activeAbility"] is not null);
        (match.Teams[1].Slots[Centre], match.Teams[1].Slots[Left]) = (-1, Defender);
        var documents = Turn();
        var ribbon = documents.FindIndex(document => document["activeAbility"] is not null);
        Assert.Equal("zonalMarking", ((DocumentObject)documents[ribbon]["activeAbility"]!)["abilityType"]);
        Assert.NotNull(documents[ribbon + 1]["attack"]);

        List<DocumentObject> Turn() => [.. MatchRules.Act(match, 1, match.Request!.Id, new Yield(), 0).Documents];
    }

    [Theory]
    [InlineData(0)]
    [InlineData(MatchRules.StrikeLimit)]
    public void Giving_up_and_a_third_strike_cost_the_same_goals(int strikes)
    {
        var match = Situation();
        (match.Teams[0].Goals, match.Teams[1].Goals, match.Teams[1].Strikes) = (2, 1, strikes);
        match.Result = new(0, Conceded: true);
        Assert.Equal((2, -3), (ReportOf(match, 0).GoalDifference, ReportOf(match, 1).GoalDifference));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Whoever_lets_his_time_run_out_has_played_once_he_has_moved(int moves, bool countsAsGivenUp)
    {
        for (var match = Situation(); ;)
        {
            match = match.Request!.Team == 0 || moves-- > 0
                ? Accept(match, ComputerPlayer.PlayByHabit(match))
                : MatchRules.TimeOut(match, 0).State;
            if (match.Result is null)
                continue;
            Assert.Equal((MatchRules.StrikeLimit, 0), (match.Teams[1].Strikes, match.Result.WinningTeam));
            Assert.Equal((false, countsAsGivenUp), (ReportOf(match, 0).Conceded, ReportOf(match, 1).Conceded));
            return;
        }
    }

    [Theory]
    [InlineData(-1, false)]
    [InlineData(1, true)]
    public void A_cup_match_that_outlasts_its_week_says_so_at_its_end(int secondsAfter, bool isInNewWeek)
    {
        var match = Situation();
        var week = CupWeek.At(JumpingClock.Midweek);
        match.Setup = new(GameMode.Competitive, match.Setup.Teams, 1, BegunAt: JumpingClock.Midweek);
        var over = MatchRules.Act(match, 0, null, new Concede(), week.EndsAt.ToUnixTimeSeconds() + secondsAfter).State;
        Assert.Equal(isInNewWeek, over.Result!.InNewWeek);
    }

    [Fact]
    public void The_best_matching_flip_counts_and_a_boosted_card_flips_twice()
    {
        var match = Situation(striker =>
            striker with { Attack = 2, Skills = [CardSkill.Speed] }, mate: mate => mate with { Skills = [CardSkill.Speed], Skill = 3 });
        match.Teams[0].Cards[Striker].BoostId = "boost";
        match.Teams[0].Deck.Remove(Mate);
        match.Teams[0].Deck.Insert(match.Teams[0].Deck.Count - 1, Mate);
        // 2 and 3 for the speed that both have, against 5: the first card has no skill and adds nothing.
        Assert.Equal((0, 0), (EndTurn(match).FieldPosition, EndTurn(match).Ball.Team));
        match.Teams[0].Cards[Striker].ExtraAttack = 1;
        Assert.Equal(1, EndTurn(match).FieldPosition);
    }

    [Theory]
    [InlineData(CardSkill.Speed, 0)]
    [InlineData(CardSkill.Strength, 1)]
    public void A_second_matching_flip_adds_one(CardSkill second, int fieldPosition)
    {
        var match = Situation(
            striker => striker with { Attack = 6, Skills = [] },
            defender => defender with { Defence = 2, Skills = [CardSkill.Speed] },
            goalkeeper: goalkeeper => goalkeeper with { Skills = [second], Skill = 1 },
            other: mate => mate with { Skills = [CardSkill.Speed], Skill = 3 });
        var side = match.Teams[1];
        side.Cards[Defender].BoostId = "boost";
        side.Hand.Remove(MatchRules.Goalkeeper);
        side.Deck.Remove(Mate);
        side.Deck.AddRange([MatchRules.Goalkeeper, Mate]);
        // 6 against 2, 3 for the best flip, and 1 if the other one matches too.
        Assert.Equal(fieldPosition, EndTurn(match).FieldPosition);
    }

    [Fact]
    public void A_card_is_placed_only_by_who_can_pay_for_it()
    {
        var match = Situation();
        var side = match.Teams[0];
        var card = side.Hand[^1];
        side.Energy = match.Card(0, card).Printed.Cost;
        Assert.NotEqual(0, AskAttackers(match).Request!.Moves!.Places[card]);
        side.Energy--;
        Assert.Equal(0, AskAttackers(match).Request!.Moves!.Places[card]);
    }

    [Fact]
    public void Whoever_lets_his_time_run_out_is_booked_and_at_last_sent_off()
    {
        var match = Ask(Situation());
        for (var strike = 1; strike <= MatchRules.StrikeLimit; strike++)
        {
            while (match.Request!.Team == 0)
                match = Accept(match, match.Request.Moves is null ? new DiscardCard(match.Request.Cards[0].Card) : new Yield());
            match = MatchRules.TimeOut(match, 0).State;
            Assert.Equal(strike, match.Teams[1].Strikes);
        }
        Assert.Equal(new Result(0, Conceded: true), match.Result);
    }

    [Fact]
    public void A_level_match_goes_on_until_somebody_leads()
    {
        var match = Situation();
        match.Turn = MatchRules.Turns - 1;
        var extra = EndTurn(match);
        Assert.True(extra.ExtraTime && extra.Result is null);
        // Its last turn is announced anew.
        match.Turn = MatchRules.Turns + MatchRules.TurnsOfExtraTime - 2;
        Assert.Equal(Period.InjuryTime, EndTurn(match).Period!.Period);
        match.Turn++;
        Assert.Equal(new Result(-1, Conceded: false), EndTurn(match).Result);
        match.Teams[1].Goals = 1;
        match.Turn = MatchRules.Turns - 1;
        Assert.Equal(new Result(1, Conceded: false), EndTurn(match).Result);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Whoever_waited_at_first_kicks_off_the_second_half_and_the_turn_before_says_that_it_comes(int first)
    {
        var match = Situation();
        (match.KickOffTeam, match.Turn) = (first, MatchRules.Turns / 2 - 2);
        match = EndTurn(match);
        Assert.Equal(Period.FirstHalf, match.Period!.Period);

        match.Turn = MatchRules.Turns / 2 - 1;
        var change = MatchRules.Act(Ask(match), 1, match.Request!.Id, new Yield(), 0);
        Assert.Equal((Period.SecondHalf, 1 - first, 0),
            (change.State.Period!.Period, change.State.Ball.Team, change.State.FieldPosition));
        Assert.All(change.Documents, document => Assert.Null(document["possessionFlip"]));
    }

    [Fact]
    public void The_player_has_longer_when_he_was_shown_more()
    {
        // The possession flip takes the client eight seconds.
        var match = MatchRules.KickOff(MatchRules.Begin(TestMatch.Random(1)).State, 1000).State;
        Assert.Equal(1000 + MatchRules.AnswerSeconds + 8, match.Request!.Deadline);
    }

    /// <summary>Or his opponent would sit before a match that stands still for five minutes.</summary>
    [Fact]
    public void Whoever_let_his_time_run_out_is_waited_for_half_as_long_until_he_moves_again()
    {
        var match = MatchRules.KickOff(MatchRules.Begin(TestMatch.Random(1)).State, 0).State;
        var team = match.Request!.Team;
        match = MatchRules.TimeOut(match, 0).State;
        // He had a card too many, and isn't asked for it: that would be another strike for whoever has gone.
        Assert.Equal((1, MatchRules.HandLimit, 1 - team), (match.Teams[team].Strikes, match.Teams[team].Hand.Count, match.Request!.Team));
        match = PlayUntilAsked();
        Assert.InRange(match.Request!.Deadline!.Value, MatchRules.OverdueAnswerSeconds, MatchRules.AnswerSeconds - 1);
        match = PlayUntilAsked();
        Assert.InRange(match.Request!.Deadline!.Value, MatchRules.AnswerSeconds, long.MaxValue);

        // Against the computer nobody is kept waiting.
        match = MatchRules.KickOff(MatchRules.Begin(TestMatch.Random(1, team == 0 ? null : 1, team == 1 ? null : 1)).State, 0).State;
        match = MatchRules.TimeOut(match, 0).State;
        match = PlayUntilAsked();
        Assert.InRange(match.Request!.Deadline!.Value, MatchRules.AnswerSeconds, long.MaxValue);

        MatchState PlayUntilAsked()
        {
            do
                match = MatchRules.Act(match, match.Request!.Team, match.Request.Id, ComputerPlayer.PlayByHabit(match), 0).State;
            while (match.Request!.Team != team);
            return match;
        }
    }

    [Fact]
    public void An_answer_counts_under_every_id_that_its_question_has_had()
    {
        var match = Ask(Situation());
        List<string> ids = [match.Request!.Id];
        for (var again = 0; again < 3; again++)
        {
            match = MatchRules.AskAgain(match, now: 0).State;
            ids.Add(match.Request!.Id);
        }
        Assert.Equal(4, ids.Distinct().Count());
        Assert.All(ids, id => Assert.Equal(Verdict.Accepted, MatchRules.Act(match, 1, id, new Yield(), now: 0).Verdict));
        Assert.Equal(Verdict.StaleInput, MatchRules.Act(match, 1, "another", new Yield(), now: 0).Verdict);
    }

    /// <summary>
    /// The first team attacks through the centre, where the second has a defender; it is the second team's turn to prepare.
    /// </summary>
    static MatchState Situation(
        Func<Card, Card>? striker = null, Func<Card, Card>? defender = null, Func<Card, Card>? mate = null,
        Func<Card, Card>? goalkeeper = null, Func<Card, Card>? other = null)
    {
        static Card Same(Card card) => card;
        var setup = new MatchSetup(GameMode.Friendly,
            [
                TestMatch.Team(Deck((Striker, striker ?? Same), (Mate, mate ?? Same))),
                TestMatch.Team(Deck((MatchRules.Goalkeeper, goalkeeper ?? Same), (Defender, defender ?? Same), (Mate, other ?? Same))),
            ],
            1);
        var match = MatchRules.KickOff(MatchRules.Begin(setup).State, 0).State;
        foreach (var (team, card) in new[] { (0, Striker), (1, Defender) })
        {
            var side = match.Teams[team];
            // The same hand and deck every time, whatever was dealt.
            side.Hand.Clear();
            side.Hand.AddRange([0, 16, 17, 18]);
            side.Deck.Clear();
            side.Deck.AddRange(Enumerable.Range(1, 19).Except([16, 17, 18, card]));
            side.Slots[Centre] = card;
            side.Energy = 5;
        }
        match.Ball = new(0, Centre, BallMovement.Reset);
        return Ask(match);
    }

    static MatchState Ask(MatchState match)
    {
        match.Phase = new("phase", 1, Fast: false, CanPlayGoalkeeper: match.IsOnOwnLine(1));
        match.Request = new("request", 1, RequestKind.ChooseAction) { Moves = Moves.Of(match, 1) };
        return match;
    }

    /// <summary>The first team's own turn to prepare.</summary>
    static MatchState AskAttackers(MatchState match)
    {
        match.Phase = new("phase", 0, Fast: false, CanPlayGoalkeeper: false);
        match.Request = new("request", 0, RequestKind.ChooseAction) { Moves = Moves.Of(match, 0) };
        return match;
    }

    static MatchState EndRound(MatchState match)
    {
        for (var turn = match.Turn; match.Turn == turn;)
            match = EndTurn(match);
        return match;
    }

    static MatchResult ReportOf(MatchState match, int team) =>
        MatchReport.For(new("match", match.Setup, [new("one", null), new("other", null)]), match, team);

    static MatchState EndTurn(MatchState match) => Accept(match, new Yield());

    static MatchState Accept(MatchState match, MatchAction action)
    {
        var change = MatchRules.Act(match, match.Request!.Team, match.Request.Id, action, 0);
        Assert.Equal(Verdict.Accepted, change.Verdict);
        return change.State;
    }

    static List<Card> Deck(params (int Card, Func<Card, Card> Change)[] special)
    {
        var deck = Academy.AwayTeam.Select((card, index) => card with
        {
            Club = $"Club {index}",
            Position = index == 0 ? CardPosition.Goalkeeper : CardPosition.Midfielder,
            Skills = [],
            Cost = 1,
            Attack = 5,
            Defence = index == 0 ? 6 : 5,
            Skill = 1,
        }).ToList();
        foreach (var (card, change) in special)
            deck[card] = change(deck[card]);
        return deck;
    }

    static CardAbility Ability(CardAbilityKind kind) => new("ABILITY_" + kind, kind, new("", ""), new("", ""));
}

/*
 * Checks when the ribbons of a match show, what they say and whether they hold up the play. Rules
 * about showing are asked of banner models built from recorded moments and the state before them.
 * Everything that depends on time runs on a MomentStage: a test starts a transition without
 * awaiting it, steps the stage by some seconds and then looks at the texts, the sounds or the
 * returned task. Assertions about time therefore depend on the sum of the steps since the
 * transition began.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Match.Duel;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Hud;

public class RibbonTests
{
    [Fact]
    public void An_event_is_announced_in_the_state_that_brings_it_and_not_when_that_comes_again()
    {
        // The ability banner stands here twice because its type is an argument, and each type has
        // its own moments.
        Func<GameModel, IBannerModel>[] kinds =
        [
            game => new PhaseBannerModel(game),
            game => new HalfTimeBannerModel(game),
            game => new DiscardingBannerModel(game),
            game => new AttackSkippedBannerModel(game),
            game => new AbilityBannerModel(game, AbilityBannerType.Normal),
            game => new AbilityBannerModel(game, AbilityBannerType.Attack),
        ];
        var moments = RecordedMatch.All(0).Concat(RecordedMatch.All(1)).ToList();

        Assert.All(kinds, kind =>
        {
            // First throws when no recorded moment shows this kind, so a recording that lacks such
            // an event fails the test instead of passing it unnoticed.
            var game = moments.First(game => kind(game).Show);
            // The same state goes in as the present and the last one, so nothing in it is new.
            Assert.False(kind(RecordedMatch.Game(game.State, game.State, game.PlayerIndex)).Show);
        });
    }

    /// <summary>
    /// The side of the pitch counts together with the team: team 0 can still score at 1 and team 1
    /// at -1, while the middle or the wrong side leaves no chance.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "Without a goal it’s a draw")]
    [InlineData(1, 1, "Nobody can score from here")]
    [InlineData(0, 0, "Nobody can score from here")]
    [InlineData(1, -1, "Without a goal it’s a draw")]
    public void The_last_turn_says_whether_a_goal_can_still_decide_it(int teamWithBall, int fieldPosition, string rule)
    {
        // A clone, so that the changes below do not reach the recorded state.
        var state = RecordedMatch.First(game => new HalfTimeBannerModel(game).Show).State.Clone();
        (state.ExtraTurns, state.TurnNumber, state.FieldPosition) = (4, state.MaxTurns + 3, fieldPosition);
        state.Ball.Team = teamWithBall;
        using var stage = new MomentStage<HalfTimeBannerViewModel>();
        _ = stage.View.TransitionToModel(new(RecordedMatch.Game(state, null)));
        stage.Step(0.5);
        Assert.Contains(rule, stage.Texts);
    }

    [Fact]
    public void Only_the_player_who_has_to_discard_is_told()
    {
        // Find answers from the side of the player who is told. The same two states seen with the
        // opponent's index must show nothing.
        var game = ReplayedScreen.Find(model => model.DiscardingBannerModel.Show);

        Assert.False(new DiscardingBannerModel(RecordedMatch.Game(game.State, game.LastState, game.OpponentIndex)).Show);
    }

    [Fact]
    public void A_run_that_was_replaced_does_not_cut_the_newer_ribbon_off()
    {
        using var stage = new MomentStage<DiscardingBannerViewModel>();
        // This ribbon is replaced after 1.4 seconds. The second is still there 1.2 seconds after
        // its own start, which is 2.6 after the first one's, and is gone at 2.2. The first run
        // would thus have ended before the check, and would have taken the newer text with it if
        // it still had a say.
        _ = stage.View.TransitionToModel(new(Show: true, MaxHandSize: 5, DiscardAmount: 2));
        stage.Step(1.4);

        _ = stage.View.TransitionToModel(new(Show: true, MaxHandSize: 5, DiscardAmount: 1));
        stage.Step(1.2);

        Assert.Contains("Your hand is too full: discard 1", stage.Texts);
        stage.Step(1);
        Assert.Empty(stage.Texts);
    }

    [Fact]
    public void A_snap_takes_the_ribbon_away_and_lets_whoever_waited_for_it_go_on()
    {
        using var stage = new MomentStage<HalfTimeBannerViewModel>();
        var run = stage.View.TransitionToModel(new(Show: true, HalfTimeType.HalfTime));
        stage.Step(0.5);
        Assert.Contains("Half-time", stage.Texts);

        // Setting the model directly is the snap: no transition runs, so the ribbon has to go
        // without its closing sound, and the task of the interrupted run has to end as a success,
        // neither cancelled nor left open.
        stage.View.Model = new(Show: false, HalfTimeType.Invalid);
        stage.Step(0.1);

        Assert.Empty(stage.Texts);
        Assert.True(run.IsCompletedSuccessfully);
        Assert.DoesNotContain("UI_BANNERWHOOSH_OUT", stage.Heard);
    }

    [Fact]
    public void A_phase_ribbon_holds_up_only_the_next_one_and_leaves_at_a_touch()
    {
        var phase = new PhaseBannerModel { Show = true, Phase = GamePhase.Positioning, PlayerName = "Osric" };
        using var stage = new MomentStage<PhaseBannerViewModel>();

        // The first phase ribbon gives its task back already completed, so the match goes on
        // beneath it. Only the second transition has to wait, which is why the text is still the
        // first one's after half a second.
        Assert.True(stage.View.TransitionToModel(phase).IsCompletedSuccessfully);
        var next = stage.View.TransitionToModel(phase with { Phase = GamePhase.Fast });
        stage.Step(0.5);
        Assert.Contains("Positioning", stage.Texts);
        // Nothing is found at the ribbon's place, so a touch there goes through to whatever lies
        // below. The press further down still sends the ribbon away.
        Assert.Null(stage.Runtime.Input.FindAt(new(540, AnimatedBanner.PlayersHalf)));

        stage.Runtime.Input.Press(0, new(540, 1500));
        stage.Step(0.35);
        Assert.True(next.IsCompletedSuccessfully);
    }

    [Fact]
    public void No_ribbon_of_a_match_covers_a_card_that_the_player_may_touch_or_keeps_him_waiting()
    {
        // Keeps the moments at which this player has to act while a ribbon shows, one for each
        // field position, active ability and side. Two moments at position 0 without an ability,
        // seen by the same player, count as one, which keeps the number of replays small.
        var moments = RecordedMatch.All(0).Concat(RecordedMatch.All(1))
            .Where(game => game.State.InputRequired?.TeamIndex == game.PlayerIndex)
            .Where(game => new PhaseBannerModel(game).Show || new AbilityBannerModel(game, AbilityBannerType.Normal).Show)
            .DistinctBy(game => (game.State.FieldPosition, game.State.ActiveAbility?.LocalStateId, game.PlayerIndex));
        using var stage = new MomentStage<ReplayedScreen>();
        var screen = stage.View.Screen;
        foreach (var game in moments)
        {
            // The screen has to settle in the earlier state first, or the ribbon and cards of the
            // moment before would still be moving.
            stage.View.StandBefore(game);

            stage.Finish(stage.View.Play(game));

            var banner = new PhaseBannerModel(game).Show ? screen.PhaseBanner.Banner : screen.AbilityBanner.Banner;
            // The transition has finished by now, so a ribbon that is still live proves that
            // nobody waited for it.
            Assert.True(banner.Ribbon.IsLive, $"State {game.State.UpdateIndex} waited for its ribbon.");
            // InputRequired cannot be null here, because the filter above compares its team with
            // the player's index, and null equals no index.
            var isPicking = game.State.InputRequired!.Type == InputRequired.PickActiveCards;
            var wanted = screen.Pitch.Cards.GetCards().Where(card => isPicking ? card.Model!.CanBeSelected : card.Model!.IsPlayerCard);
            // Compares the heights of the middles only. With the ribbon at 900, a card at 1050 is
            // 150 away and fails, while one at 1060 passes.
            Assert.DoesNotContain(wanted, card => Math.Abs(card.Object.StageMiddle.Y - banner.CentreY) < 160);
        }
    }

    /// <summary>
    /// The tiki-taka rows differ only in the side and swap who loses the energy; the stun and boost
    /// rows differ only in the card's id. An id without words of its own falls back to the
    /// description given in the model.
    /// </summary>
    [Theory]
    [InlineData(AbilityType.Playmaker, "", true, "Draws a card, and may discard one first")]
    [InlineData(AbilityType.TikiTaka, "CARD_TIKITAKA", true, "−1 energy for your opponent")]
    [InlineData(AbilityType.TikiTaka, "CARD_TIKITAKA", false, "−1 energy for you")]
    [InlineData(AbilityType.Activate, "CARD_STUN", false, "One of your cards rests this round and the next")]
    [InlineData(AbilityType.Activate, "CARD_BOOST", false, "An opposing card gets +3 attack in this round")]
    [InlineData(AbilityType.Activate, "CARD_UNHEARD_OF", true, "The card's own words")]
    public void An_ability_tells_either_side_what_has_happened_and_otherwise_what_its_card_says(
        AbilityType ability, string id, bool isPlayer, string text)
    {
        using var stage = new MomentStage<ReplayedScreen>();

        _ = stage.View.Screen.AbilityBanner.TransitionToModel(new()
        {
            Show = true, Ability = ability, AbilityId = id, IsPlayer = isPlayer, PlayerName = "Mirela",
            AbilityTitle = "Its title", AbilityDescription = "The card's own words",
        });
        stage.Step(0.5);

        Assert.Contains("Mirela", stage.Texts);
        Assert.Contains(text, stage.Texts);
    }

    [Fact]
    public void The_phase_ribbon_makes_way_for_a_duel()
    {
        var duel = ReplayedScreen.Find(model => model.AttackModel.ShowScreen);
        using var stage = new MomentStage<ReplayedScreen>();
        stage.View.StandBefore(duel);
        // Not awaited, so that the ribbon is on its way when the duel comes in. It then has 0.35
        // seconds to leave.
        _ = stage.View.Screen.PhaseBanner.TransitionToModel(new() { Show = true, Phase = GamePhase.Fast });
        stage.Step(0.3);

        _ = stage.View.Play(duel);
        stage.Step(0.35);

        Assert.False(stage.View.Screen.PhaseBanner.Banner.Ribbon.IsLive);
    }
}

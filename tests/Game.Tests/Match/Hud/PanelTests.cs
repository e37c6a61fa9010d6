/*
 * Tests the panels, turn row, piles and warnings around the pitch, partly through their models
 * alone and partly on a stage that runs the real views. Tests on a replayed screen call
 * StandBefore, then Play, and step the time by hand to see what is shown or heard on the way. The
 * task that Play or TransitionToModel returns tells whether the match would have to wait. Smaller
 * views get their model directly.
 */
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Match.Duel;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Hud;

public class PanelTests
{
    [Theory]
    [InlineData(2, 0, "ENERGY_UP ENERGY_UP")]
    [InlineData(-2, 0, "ENERGY_DOWN ENERGY_DOWN")]
    [InlineData(1, -1, "ENERGY_STOLEN")]
    [InlineData(0, 0, "")]
    public void Energy_is_counted_unit_by_unit_while_the_match_goes_on(int player, int opponent, string sounds)
    {
        var game = HudMoments.Energy(player, opponent);
        using var stage = new MomentStage<ReplayedScreen>();
        stage.View.StandBefore(game);
        // Sounds made while the scene was being set are dropped, so that only those of the play
        // itself are compared.
        stage.Heard.Clear();

        // The task is already complete before time has moved, so the count holds nothing up; the
        // second stepped next lets it run. Two units gained give two sounds, but one unit stolen
        // gives a single sound for both teams.
        Assert.True(stage.View.Play(game).IsCompletedSuccessfully);
        stage.Step(1);

        Assert.Equal(sounds, string.Join(' ', stage.Heard.Where(sound => sound.StartsWith("ENERGY", StringComparison.Ordinal))));
        Assert.Equal([$"{game.PlayerTeam.State.Energy}"], Said(stage.View.Screen.PlayerPanel.EnergyRectTransform));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Whose_ball_it_is_can_be_seen_before_there_is_a_card_on_the_pitch(int player)
    {
        var game = RecordedMatch.First(
            game => game.State.Phase != null && game.Teams.All(team => team.Cards.All(card => card.Position == null)), player);
        var (isOwn, model) = (game.State.Ball.Team == player, new MatchScreenModel(game, 10, isScored: false));

        Assert.Equal((isOwn, !isOwn), (model.PlayerPanelModel.HasBall, model.OpponentPanelModel.HasBall));
        // Without cards to hold it, the ball must still lie in exactly one slot, on the side of
        // the team that has it.
        Assert.Equal((isOwn ? 1 : 0, isOwn ? 0 : 1), (BallsOn(model.GridModel.PlayerSlots), BallsOn(model.GridModel.OpponentSlots)));

        static int BallsOn(IEnumerable<CardGridModel.CardColumnModel> side) => side.Sum(column => column.Slots.Count(slot => slot.HasBall));
    }

    [Theory]
    [InlineData(12, false, "Round 12 of 12")]
    [InlineData(13, true, "Extra time, 1 of 4")]
    [InlineData(16, true, "Extra time, 4 of 4")]
    public void Turns_are_counted_to_the_very_end(int turn, bool isExtraTime, string text)
    {
        using var stage = new MomentStage<TurnControlsViewModel>();
        // Extra turns count on from the last regular one: turn 13 of 12 is 13 - 12 = 1 of 4, and
        // turn 16 is the fourth.
        stage.View.Model = new() { TurnNumber = turn, MaxTurns = 12, ExtraTurns = 4, ExtraTimeNow = isExtraTime };
        stage.Step(0.1);
        Assert.Contains(text, stage.Texts);
    }

    [Fact]
    public void The_discard_pile_runs_back_into_the_deck_card_by_card()
    {
        var game = HudMoments.Reshuffle();
        using var stage = new MomentStage<ReplayedScreen>();
        stage.View.StandBefore(game);
        var piles = stage.View.Screen.PlayerPanel.Object.FindAll<PileCounters>().Single();
        var (cards, seen) = (piles.DeckCount + piles.DiscardCount, new HashSet<int>());

        // The play ends only if time moves, so the loop steps it and notes the size of the discard
        // pile before each step.
        for (var shuffle = stage.View.Play(game); !shuffle.IsCompleted; stage.Step(0.05))
            seen.Add(piles.DiscardCount);

        // A pile emptied at one stroke would show two sizes at most, so more than three prove that
        // it shrinks bit by bit. No card may be lost: the deck ends with the sum of both piles.
        Assert.True(seen.Count > 3);
        Assert.Equal((cards, 0), (piles.DeckCount, piles.DiscardCount));
    }

    [Fact]
    public void The_panel_counts_a_goal_unseen_while_the_celebration_does()
    {
        var game = ReplayedScreen.Find(model => model.PlayerScored);
        using var stage = new MomentStage<ReplayedScreen>();
        var screen = stage.View.Screen;
        stage.View.StandBefore(game);

        _ = stage.View.Play(game);
        // Waits up to 400 steps of 0.05, or 20 seconds, for the panel's first label to show the
        // new goals. At that moment the cover of the goal screen must be live, so that the change
        // happens behind it.
        for (var step = 0; step < 400 && Said(screen.PlayerPanel)[0] != $"{game.PlayerTeam.State.Goals}"; step++)
            stage.Step(0.05);

        Assert.True(screen.GoalScreen.Object.FindAll<StageCover>().Single().IsLive);
    }

    [Fact]
    public void The_warning_of_a_full_hand_stands_still_and_delays_nothing()
    {
        using var stage = new MomentStage<HandFullWarningViewModel>();
        stage.View.Model = new(Show: true, MaxHandSize: 5);

        // Going from shown to shown must finish at once and leave the layer fully opaque, with no
        // second fade-in. Only the change to hidden gets time to play out.
        Assert.True(stage.View.TransitionToModel(new(Show: true, MaxHandSize: 5)).IsCompletedSuccessfully);
        stage.Step(0.05);
        Assert.Equal(1, stage.View.Object.FindAll<Layer>().Single().Alpha);

        _ = stage.View.TransitionToModel(new(Show: false, MaxHandSize: 5));
        stage.Step(0.5);
        Assert.Empty(stage.Texts);
    }

    [Fact]
    public void The_hand_slides_away_from_whoever_picks_cards_on_the_pitch()
    {
        var game = ReplayedScreen.Find(model => model.ActiveCardSelectionModel.Show);
        using var stage = new MomentStage<ReplayedScreen>();
        stage.View.StandBefore(game);
        var (hand, places) = (stage.View.Screen.PlayerHand.Object, new HashSet<float>());

        _ = stage.View.Play(game);
        // The 20 steps cover 0.4 seconds. A hand that jumped away would be seen at two heights at
        // most, so more than three mean a slide.
        for (var step = 0; step < 20; step++)
        {
            stage.Step(0.02);
            places.Add(hand.StageMiddle.Y);
        }

        Assert.True(places.Count > 3, $"It was seen only at {string.Join(", ", places)}.");
    }

    [Fact]
    public void Between_two_cards_to_discard_only_a_card_taken_by_force_is_spoken_of()
    {
        // Taking the request out of a recorded discard question gives the moment between two
        // cards. The warning must then be hidden, unless the state also names a card discarded by
        // force.
        var asked = RecordedMatch.First(game => game.State.InputRequired is { Type: InputRequired.DiscardCard, TeamIndex: 0 });
        Assert.False(new HandFullWarningModel(ReplayedScreen.After(asked, state => state.InputRequired = null)).Show);
        Assert.True(new HandFullWarningModel(ReplayedScreen.After(asked, state =>
            (state.InputRequired, state.Teams[0].ForceDiscardedState) = (null, new("forced", asked.PlayerTeam.State.Hand[0])))).Show);
    }

    [Fact]
    public void The_id_of_the_match_makes_room_for_what_has_to_be_discarded()
    {
        var asked = RecordedMatch.First(game => game.State.InputRequired is { Type: InputRequired.DiscardCard, TeamIndex: 0 });
        Assert.Empty(new TurnControlsModel(asked, alertTimeSeconds: 0).MatchId);
        Assert.NotEmpty(new TurnControlsModel(ReplayedScreen.After(asked, state => state.InputRequired = null), alertTimeSeconds: 0).MatchId);
    }

    [Theory]
    [InlineData(true, 10, 10)]
    [InlineData(true, 0, 0)]
    [InlineData(false, 10, 0)]
    public void The_clock_knocks_through_the_players_last_seconds(bool isPlayers, int alertSeconds, int knocks)
    {
        using var stage = new MomentStage<TurnControlsViewModel>();
        // The deadline comes from the stage's own clock, 14 seconds ahead. After 3.5 seconds 10.5
        // are left, just outside the alert of 10, so nothing may be heard. Another 12 seconds lead
        // 1.5 past the deadline, and by then the sound must have come ten times, or not at all for
        // the opponent's turn or an alert of 0.
        var deadline = stage.Clock.GetUtcNow().UtcDateTime.AddSeconds(14);
        stage.View.Model = new()
        {
            PlayerTurn = isPlayers, OpponentTurn = !isPlayers, CanYield = isPlayers, AlertTimeSeconds = alertSeconds,
            InputTimeModel = new TimeRemainingModel { Duration = 60, Deadline = deadline },
        };

        stage.Step(3.5);
        Assert.Empty(stage.Heard);
        stage.Step(12);

        Assert.Equal(knocks, stage.Heard.Count(sound => sound == "TIME_RUNNING_OUT"));
    }

    [Fact]
    public void The_row_says_whose_turn_it_is_and_nothing_stale_once_the_phases_are_over()
    {
        // Turn 13 lies beyond the 12 regular ones and ExtraTurns is left unset, so the row must
        // stop at 12 of 12, in extra time as well.
        var phase = new TurnControlsModel { TurnNumber = 13, MaxTurns = 12, CurrentPhase = GamePhase.Fast };
        using var stage = new MomentStage<TurnControlsViewModel>();

        // The calls share one view, so their order matters: the second has nobody's turn and still
        // expects the button's text, while the last, without a phase, must clear all but the
        // round.
        Expect(phase with { PlayerTurn = true, CanYield = true }, "Fast phase", "Round 12 of 12", "End turn");
        Expect(phase, "Fast phase", "Round 12 of 12", "End turn");
        Expect(phase with { OpponentTurn = true, ExtraTimeNow = true }, "Fast phase", "Extra time, 12 of 12", "Opponent’s turn");
        Expect(phase with { CurrentPhase = GamePhase.Invalid }, "Round 12 of 12");

        void Expect(TurnControlsModel model, params string[] texts)
        {
            _ = stage.View.TransitionToModel(model);
            stage.Step(0.5);
            Assert.Equal(texts, stage.Texts.Where(text => text != ""));
        }
    }

    [Theory]
    [InlineData("en", "<b>Osric</b> {0}")]
    [InlineData("en", HudMoments.WidestName)]
    [InlineData("de", HudMoments.WidestName)]
    public void A_name_stands_whole_and_as_it_was_written(string language, string name)
    {
        using var stage = new MomentStage<ReplayedScreen>(language: language);
        var question = new SurrenderConfirmationScreenViewModel { Model = new() { OpponentName = name } };
        stage.View.Object.Add(question);
        question.Object.Active = true;
        stage.View.Screen.OpponentPanel.Model = new() { Name = name };
        _ = stage.View.Screen.PhaseBanner.TransitionToModel(new() { Show = true, PlayerName = name });
        stage.Step(0.5);

        // A label that reads markup must hold the escaped name, a plain one the name as typed. The
        // row with tags and braces would show if either were taken for formatting.
        var labels = stage.View.Object.FindAll<Label>()
            .Where(label => Holds(label, name.EscapeMarkup()) || label.IsPlain && Holds(label, name));

        // Three entries are expected, one each for the question, the opponent's panel and the
        // banner, so a label that lost or altered the name fails the test just as a cut one does.
        Assert.Equal([false, false, false], labels.Select(label => label.Layout.IsCut));

        static bool Holds(Label label, string text) => label.Text.Contains(text, StringComparison.Ordinal);
    }

    /// <summary>
    /// Texts come in the order in which FindAll meets the labels; the goal test relies on the score
    /// being first in the panel.
    /// </summary>
    static string[] Said(SceneObject part) => [.. part.FindAll<Label>().Select(label => label.Text)];
}

/*
 * Checks the screens that interrupt a match: the possession flip, a goal, a strike, a concession
 * and the end. A test builds a game, wraps it in a screen model and either reads the model
 * directly or hands it to TransitionToModel on a MomentStage. It then steps time by hand and reads
 * the visible texts, the sounds heard and whether the returned task has completed. Goals and fouls
 * are looked up among the duels of PlayedMatch; the other events are written into a copied state
 * by After, on which Flip and Ending build. Films asserts nothing and saves pictures and films
 * instead.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Moments;
using Fieldmark.Game.Match.Tutorial;
using Fieldmark.Game.Tests.Match.Duel;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Moments;

public class MomentTests
{
    /// <summary>
    /// A name that contains markup, so that a label which interprets it shows something other than
    /// a label which prints it as it is.
    /// </summary>
    const string Marked = "<b>Osric</b>";

    /// <summary>
    /// A winner of -1 means that the flip is level, and only then does the toss decide: (-1, 1)
    /// must give "Level: the toss is theirs" and the AWW sound. In the rows with a winner the toss
    /// is -1.
    /// </summary>
    [Theory]
    [InlineData(0, -1, "Mirela_K kicks off", "CWD_MTCH_CONTEST_POSSESSIONCHEER")]
    [InlineData(1, -1, "Osric_77 kicks off", "CWD_MTCH_CONTEST_POSSESSIONAWW")]
    [InlineData(-1, 0, "Level: the toss is yours", "CWD_MTCH_CONTEST_POSSESSIONCHEER")]
    [InlineData(-1, 1, "Level: the toss is theirs", "CWD_MTCH_CONTEST_POSSESSIONAWW")]
    public void A_skipped_flip_still_says_who_kicks_off_and_lets_the_match_go_on(int winner, int toss, string text, string crowd)
    {
        var game = Flip(winner, toss);
        using var stage = new MomentStage<PossessionFlipScreenViewModel>();
        var flip = stage.View.TransitionToModel(new(game));
        stage.Step(0.6);

        // The click comes 0.6 seconds in, while the flip is still running. The result must be
        // readable right after it, before time goes on.
        stage.Click(910, 1628);
        Assert.Contains(text, stage.Texts);
        stage.Step(1.2);

        Assert.True(flip.IsCompletedSuccessfully);
        // Exactly one entry may equal the crowd's sound, so skipping must neither swallow it nor
        // play it twice.
        Assert.Single(stage.Heard, crowd);
        // With the same state as both the present and the last one, nothing has been decided
        // since, so the model must not announce the flip again.
        Assert.False(new PossessionFlipScreenModel(PlayedMatch.Game(game.State, game.State, 0)).PossessionDecided);
    }

    [Fact]
    public void The_flip_that_the_academy_explains_has_no_skip_and_waits_for_the_player()
    {
        // The stage name goes into the Ftue state, which is what sets this flip apart from the one
        // that can be skipped.
        var game = Flip(0, -1, "possessionFlip");
        using var stage = new MomentStage<PossessionFlipScreenViewModel>();
        var flip = stage.View.TransitionToModel(new(game));
        stage.Step(0.6);
        // The same point and moment as in the test that skips. Here the question must still stand
        // six seconds later, with the task open.
        stage.Click(910, 1628);
        stage.Step(6);
        Assert.Contains("Who kicks off?", stage.Texts);
        Assert.False(flip.IsCompleted);

        // Calls the popup's callback directly instead of clicking it away. Only after that can the
        // transition be finished.
        stage.View.Object.FindAll<FtuePopupViewModel>().Single().Model!.OnClosed!();
        stage.Finish(flip);
    }

    [Fact]
    public void A_goal_is_the_last_ball_carriers_and_is_celebrated_once()
    {
        // A duel comes as a pair of the game before and the game after. The first pair whose later
        // game shows a goal is taken, so the test depends on the played match containing one.
        var (duel, goal) = PlayedMatch.Duels().First(duel => new GoalScreenModel(duel.Next).GoalScored);
        var attack = duel.State.Attack!;
        var model = new GoalScreenModel(goal);

        // The expected scorer is worked out from the state before the goal: the attack names the
        // attacking team, that team's entry in the attack holds a card index, and the index leads
        // to the card's id.
        Assert.Equal(duel.State.Teams[attack.AttackingTeam].Cards[attack.Teams[attack.AttackingTeam].Card].Id, model.Scorer!.Id);
        Assert.Equal(attack.AttackingTeam == goal.PlayerIndex, model.IsPlayer);
        Assert.False(new GoalScreenModel(PlayedMatch.Game(goal.State, goal.State, 0)).GoalScored);
    }

    /// <summary>
    /// Team 0 is the player, who is addressed as "you"; team 1 is named. The title depends on the
    /// limit as well as the count: 2 of 3 is the "Second strike", 2 of 2 the "Last strike". The
    /// whistle goes by the count alone in these rows, so 2 of 2 still sounds YELLOWCARD2.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 3, "First strike", "Osric_77 loses the match at 3 strikes", "UI_GAME_YELLOWCARD1")]
    [InlineData(0, 2, 3, "Second strike", "You lose the match at 3 strikes", "UI_GAME_YELLOWCARD2")]
    [InlineData(1, 3, 3, "Last strike", "That makes 3: Osric_77 loses the match", "UI_GAME_REDCARD")]
    [InlineData(0, 2, 2, "Last strike", "That makes 2: you lose the match", "UI_GAME_YELLOWCARD2")]
    public void A_strike_says_whose_it_is_and_what_follows(int team, int strikes, int limit, string title, string line, string whistle)
    {
        using var stage = new MomentStage<StrikeScreenViewModel>();
        var game = After(state => (state.Teams[team].Strikes, state.Teams[team].StrikeLimit) = (strikes, limit));
        var strike = stage.View.TransitionToModel(new(game));
        stage.Step(1);
        // Compares the whole list, so an additional text or another order fails too. The cause
        // reads "The time ran out" because the state is changed before the first duel, with no
        // duel to blame.
        Assert.Equal(["The time ran out", title, line], stage.Texts);
        Assert.Contains(whistle, stage.Heard);
        stage.Finish(strike);
        Assert.Empty(stage.Texts);
    }

    [Fact]
    public void A_strike_after_a_duel_is_a_foul()
    {
        // Takes a strike that really followed a duel, since the cause on the screen differs from
        // that of a strike set by hand.
        var (_, booked) = PlayedMatch.Duels().First(duel => new StrikeScreenModel(duel.Next).StrikeEarned);
        using var stage = new MomentStage<StrikeScreenViewModel>();

        _ = stage.View.TransitionToModel(new(booked));
        stage.Step(1);

        Assert.Contains("Foul: beaten by 7 or more", stage.Texts);
    }

    [Fact]
    public void Only_the_opponents_concession_is_shown_and_his_name_stands_as_he_wrote_it()
    {
        using var stage = new MomentStage<ConcededScreenViewModel>();
        // Team 0 is the player himself. The task must already be complete on return, without a
        // single step of time.
        Assert.True(stage.View.TransitionToModel(new(After(state => state.TeamConceded = new("id", 0)))).IsCompletedSuccessfully);

        _ = stage.View.TransitionToModel(new(After(state =>
        {
            state.TeamConceded = new("id", 1);
            state.GameContext.TeamData[1].Name = Marked;
        })));
        stage.Step(1);
        // The label must hold the tags as text and be plain; either condition alone would let an
        // interpreted name through.
        Assert.Contains(stage.View.Object.FindAll<Label>(), label => label is { Text: Marked, IsPlain: true });
    }

    // Both begin with 27 points and a goal difference of 9.
    [Theory]
    [InlineData("goals", WinReason.Goals, 30, 11, 27, 7)]
    [InlineData("time", WinReason.Goals, 27, 8, 30, 10)]
    [InlineData("draw", WinReason.Goals, 28, 9, 28, 9)]
    [InlineData("concession", WinReason.Concede, 30, 11, 27, 6)]
    [InlineData("strikes", WinReason.Strikes, 27, 6, 30, 10)]
    [InlineData("conceded-draw", WinReason.Concede, 28, 11, 28, 11)]
    public void The_end_counts_the_match_into_both_records(
        string ending, WinReason reason, int points, int difference, int theirPoints, int theirDifference)
    {
        var end = new MatchEndScreenModel(Ending(ending));
        var (ours, theirs) = (end.PlayerState!.NameplateModel, end.OpponentState!.NameplateModel);
        Assert.Equal(reason, end.WinReason);
        // Traced for "goals", which ends 3:1: 27 + 3 = 30 points and 9 + 2 = 11 for us, 27 points
        // and 9 - 2 = 7 for them. A match that is broken off doesn't move the two differences by
        // the same amount: "concession" stands at 0:1, yet ours rises by 2 to 11 while theirs
        // falls by 3 to 6.
        Assert.Equal((points, difference), (ours.Points, ours.GoalDifference));
        Assert.Equal((theirPoints, theirDifference), (theirs.Points, theirs.GoalDifference));
        // The score doesn't tell what a match counts that was broken off, so the words do.
        Assert.Equal(reason == WinReason.Goals ? null : difference - 9, end.AwardedGoals);
        // The same ending in a friendly must leave the points where they began.
        Assert.Equal(27, new MatchEndScreenModel(Ending(ending, GameMode.Friendly)).PlayerState!.NameplateModel.Points);
    }

    [Fact]
    public void A_match_that_counts_for_the_new_week_leaves_both_records_alone()
    {
        using var stage = new MomentStage<MatchEndScreenViewModel>();
        // "new-week" has the same 3:1 as "goals" and differs only in InNewWeek, so unchanged
        // records can only come from that flag.
        stage.Finish(stage.View.TransitionToModel(new(Ending("new-week"))));
        Assert.Contains("This match counts for the new week", stage.Texts);
        Assert.All([stage.View.Model!.PlayerState!, stage.View.Model.OpponentState!], team =>
            Assert.Equal((27, 9), (team.NameplateModel.Points, team.NameplateModel.GoalDifference)));
    }

    [Fact]
    public void The_result_shows_who_scored_last_for_the_winner()
    {
        var game = Ending("goals");
        var (ours, theirs) = (Facts(game.PlayerTeam), Facts(game.OpponentTeam));
        var end = new MatchEndScreenModel(game);

        // The key tells whose card it is: true for the player's, false for the opponent's. "goals"
        // is won by team 0, so the player's card is expected, and as the very same object.
        end.ShowScorer(new Dictionary<bool, CardFacts> { [true] = ours, [false] = theirs });
        Assert.Same(end.PlayerWon == true ? ours : theirs, end.Footballer);

        static CardFacts Facts(TeamModel team) => ActiveCardModel.FactsOf(team.Cards[^1]);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void The_longest_name_fits_into_every_sentence(string language)
    {
        // The number at the end is the time in seconds at which the sentence with the name is
        // expected to be on the screen.
        Check<PossessionFlipScreenViewModel, PossessionFlipScreenModel>(Flip(1, -1), game => new(game), 2.4);
        Check<StrikeScreenViewModel, StrikeScreenModel>(After(state => state.Teams[1].Strikes = 2), game => new(game), 1);
        Check<ConcededScreenViewModel, ConcededScreenModel>(After(state => state.TeamConceded = new("id", 1)), game => new(game), 1);
        Check<MatchEndScreenViewModel, MatchEndScreenModel>(Ending("concession"), game => new(game), 2);
        Check<MatchEndScreenViewModel, MatchEndScreenModel>(Ending("their-strikes"), game => new(game), 2);
        Check<AttackScreenViewModel, AttackScreenModel>(PlayedMatch.DuelsOf(2).First().Game, game => new(game), 10);

        // The model is passed in as a function because a generic constraint can only promise a
        // constructor without arguments, and these models need the game.
        void Check<TView, TModel>(GameModel game, Func<GameModel, TModel> model, double seconds)
            where TView : Component, IAnimatedViewModel<TModel>, new()
        {
            const string name = "WOLVERHAMPTON WOMBAT";
            // The name has to be set before the model is built from the game in the call below.
            game.OpponentTeam.Data.Name = name;
            using var stage = new MomentStage<TView>(language: language);
            _ = stage.View.TransitionToModel(model(game));
            stage.Step(seconds);
            // Without this check the next one would also pass on a screen that doesn't show the
            // name at all.
            Assert.Contains(stage.Texts, text => text.Contains(name, StringComparison.Ordinal));
            Assert.DoesNotContain(stage.View.Object.FindAll<Label>(), label => label.IsSeen() && label.Layout.IsCut);
        }
    }

    [Fact]
    public void A_double_click_ends_the_match_once()
    {
        using var stage = new MomentStage<MatchEndScreenViewModel>();
        var ended = 0;
        stage.Finish(stage.View.TransitionToModel(new(Ending("goals")) { EndClicked = () => ended++ }));
        // No time is stepped between the clicks, so the second one arrives before the screen can
        // have animated away.
        stage.Click(540, 1800);
        stage.Click(540, 1800);
        Assert.Equal(1, ended);
    }

    /// <summary>
    /// Explicit keeps this out of ordinary runs: it produces files to look at and has nothing that
    /// could fail on a wrong picture.
    /// </summary>
    [Theory(Explicit = true)]
    [InlineData("en")]
    [InlineData("de")]
    public void Films(string language)
    {
        Film<PossessionFlipScreenViewModel, PossessionFlipScreenModel>("possession", Flip(0, -1), game => new(game), 2.4, 3.9);
        foreach (var isPlayer in new[] { true, false })
        {
            // Looks for one goal of each side, since the screen tells the player's goals from
            // those against him.
            var goal = PlayedMatch.Duels()
                .First(duel => new GoalScreenModel(duel.Next) is { GoalScored: true } goal && goal.IsPlayer == isPlayer);
            Film<GoalScreenViewModel, GoalScreenModel>(isPlayer ? "goal" : "goal-against", goal.Next, game => new(game), 1.6, 2.7);
        }
        Film<StrikeScreenViewModel, StrikeScreenModel>("strike", After(state => state.Teams[1].Strikes = 2), game => new(game), 1, 2.2);
        var lastStrike = After(state => state.Teams[0].Strikes = 3);
        Film<StrikeScreenViewModel, StrikeScreenModel>("last-strike", lastStrike, game => new(game), 1, 2.2);
        var concession = After(state => state.TeamConceded = new("id", 1));
        Film<ConcededScreenViewModel, ConcededScreenModel>("conceded", concession, game => new(game), 1, 2.1);
        foreach (var ending in new[] { "goals", "time", "draw", "concession", "strikes", "their-strikes", "new-week" })
            Film<MatchEndScreenViewModel, MatchEndScreenModel>($"end-{ending}", Ending(ending), game => new(game), 5, 1.5);

        void Film<TView, TModel>(string name, GameModel game, Func<GameModel, TModel> model, double still, double seconds)
            where TView : Component, IAnimatedViewModel<TModel>, new()
        {
            // The picture and the film each get a stage of their own. Stepping to the still moves
            // the animation on, so a film from the same stage would miss the beginning.
            using (var stage = new MomentStage<TView>(game, language))
            {
                _ = stage.View.TransitionToModel(model(game));
                stage.Step(still);
                stage.SavePicture($"{name}-{language}");
            }
            using var filmed = new MomentStage<TView>(game, language);
            _ = filmed.View.TransitionToModel(model(game));
            filmed.Runtime.SaveFilm($"{name}-{language}", seconds, 18);
        }
    }

    /// <summary>
    /// The cards are the same whoever wins, so what a test expects follows from winner and toss
    /// alone. Without a stage name no lesson is under way.
    /// </summary>
    static GameModel Flip(int winner, int toss, string? stage = null) => After(state =>
    {
        state.PossessionFlip = new() { Id = "flip", Cards = [3, 4], WinningTeam = winner, WinningTeamOnEmptyDeck = toss };
        state.Ftue = new() { Stage = stage };
    });

    /// <summary>
    /// The tuple holds our goals, their goals, our strikes, the winner (-1 for none) and whether
    /// the match was conceded. The last arm serves "conceded-draw" but also takes a misspelt
    /// ending, which would quietly become a conceded 1:1. The mode is competitive unless a test
    /// asks otherwise, because a friendly leaves the points alone.
    /// </summary>
    static GameModel Ending(string ending, GameMode mode = GameMode.Competitive) => After(mode: mode, change: state =>
    {
        (state.Teams[0].Goals, state.Teams[1].Goals, state.Teams[0].Strikes, var winner, var conceded) = ending switch
        {
            "goals" or "new-week" => (3, 1, 0, 0, false),
            "time" => (1, 2, 0, 1, false),
            "draw" => (1, 1, 0, -1, false),
            "concession" => (0, 1, 0, 0, true),
            "strikes" => (2, 1, 3, 1, true),
            "their-strikes" => (0, 1, 0, 0, true),
            _ => (1, 1, 0, -1, true),
        };
        // The tuple only sets our strikes. Without this line "their-strikes" would be the same as
        // "concession".
        if (ending == "their-strikes")
            state.Teams[1].Strikes = 3;
        state.EndState = new() { WinningTeam = winner, Conceded = conceded, InNewWeek = ending == "new-week" };
    });

    /// <summary>What the first team sees when this happens before the first duel of a real match.</summary>
    static GameModel After(Action<GameState> change, GameMode mode = GameMode.Friendly)
    {
        // The change goes into a clone while the earlier state is passed along as it was. The
        // models find out what has just happened by comparing the two, so changing the earlier
        // state itself would leave no difference to show.
        var before = PlayedMatch.Duels().First().Game.LastState!;
        var state = before.Clone();
        change(state);
        return PlayedMatch.Game(state, before, 0, mode);
    }
}

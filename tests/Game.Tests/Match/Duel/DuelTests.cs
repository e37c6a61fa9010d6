/*
 * Checks the duel overlay against duels that the match rules have played out. PlayedMatch supplies
 * pairs of game states, the duel and the state after it; a test wraps one in an AttackScreenModel,
 * hands it to the overlay on a MomentStage and steps that stage until the transition ends or a
 * chosen sound is heard. What then stands on the screen is compared with the model's totals, flips
 * and winner. Tests that need a particular sort of duel pick it by name from Kinds through Find.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Duel;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Duel;

public class DuelTests
{
    /// <summary>
    /// The sorts of duel that the tests ask for by name. They may overlap, since a duel with two
    /// flips can also be won, so a name promises its own condition and no more.
    /// </summary>
    static readonly Dictionary<string, Func<AttackScreenModel, bool>> Kinds = new()
    {
        ["won"] = duel => duel is { PlayerWon: true, PlayerAttacking: true, ShotblockerCard: null, Player.FlippedCards.Gain: > 0 },
        ["lost"] = duel => duel is { PlayerWon: false, Player.FlippedCards.Gain: 0, ShotblockerCard: null },
        ["drawn"] = duel => duel.PlayerWon == null,
        ["two-flips"] = duel => duel.Player!.FlippedCards.FlippedCards is [{ Matches: true } first, { Matches: true } second]
            && second.Skill > first.Skill,
        ["shotblocker"] = duel => duel.ShotblockerCard is { } keeper && keeper.CardIndex != DefenderOf(duel).Card.CardModel.CardIndex,
    };

    public static TheoryData<string> KindNames => [.. Kinds.Keys];

    [Fact]
    public void Over_fifty_matches_the_totals_on_the_screen_agree_with_the_winner()
    {
        // One stage serves all the duels, so that anything a duel leaves behind would show up in
        // the next one.
        using var stage = new MomentStage<AttackScreenViewModel>();
        var seen = new HashSet<string>();
        foreach (var (game, next) in PlayedMatch.Duels(50))
        {
            var duel = new AttackScreenModel(game);
            stage.Finish(stage.View.TransitionToModel(duel), step: 0.25);
            var (player, opponent) = stage.View.Totals;
            // Equal totals must go with a PlayerWon of null, the draw; otherwise the higher total
            // must be the winner's.
            Assert.Equal(duel.PlayerWon, player == opponent ? null : player > opponent);
            Assert.Equal((duel.Player!.FinalTotal, duel.Opponent!.FinalTotal), (player, opponent));
            Assert.Subset(stage.Texts.ToHashSet(), new HashSet<string> { $"{player}", $"{opponent}" });

            stage.Finish(stage.View.TransitionToModel(new(next)), step: 0.25);
            Assert.Empty(stage.Texts);
            seen.UnionWith(Kinds.Where(kind => kind.Value(duel)).Select(kind => kind.Key));
        }
        // Guards against a run that proves too little: the fifty matches must have brought up each
        // kind at least once.
        Assert.Equal(Kinds.Keys.Order(), seen.Order());
    }

    [Fact]
    public void The_ground_reaches_the_last_line_of_a_screen()
    {
        using var runtime = new Runtime();
        runtime.Stage.Resize(810, 1440);
        runtime.Scenes.Load("ground", new DuelGround());
        runtime.Step(0.1);
        using var window = new SKBitmap(810, 1440);
        using var canvas = new SKCanvas(window);
        runtime.Draw(canvas);
        // Rows count from 0, so 1439 is the last of 1440. A ground that stopped short would leave
        // it in another colour than the row above.
        Assert.Equal(window.GetPixel(405, 1438), window.GetPixel(405, 1439));
    }

    /// <summary>What an empty column shows before the attack is what the attack then meets.</summary>
    [Fact]
    public void Whoever_defends_an_empty_column_is_the_guard_that_it_showed()
    {
        var guards = new HashSet<bool>();
        foreach (var (game, _) in PlayedMatch.Duels(50))
        {
            var attack = game.State.Attack!;
            var defending = game.Teams[1 - attack.AttackingTeam];
            if (defending.GuardOf(game.State.Ball.Position.X) is not { } guard)
                continue;
            Assert.Equal(attack.Teams[defending.TeamIndex].Card, guard.CardIndex);
            guards.Add(guard.Position!.Value.Goalkeeper);
        }
        // Both values must have come up, a goalkeeper as guard and an outfield card, or half the
        // rule went untested.
        Assert.Equal(2, guards.Count);
    }

    [Theory]
    // Where a flip must match, a single one adds its skill or nothing, and no bonus.
    [InlineData(true, "m3+1", 3)]
    [InlineData(true, "x3", 0)]
    // Where it needn't, a single one always counts. Our server never says so, which leaves this display to these rows.
    [InlineData(false, "m3+1", 4)]
    [InlineData(false, "x3", 3)]
    // Of several only the best match counts, and of equals the earlier.
    [InlineData(true, "x6 m3 m5+1", 6)]
    [InlineData(true, "m4+1 m4", 5)]
    [InlineData(false, "x6 x2", 0)]
    [InlineData(true, "", 0)]
    public void Flips_add_what_the_rule_says(bool mustMatch, string flips, int gain)
    {
        // The state may be changed freely below, because each call of Duels plays and reads its
        // matches anew.
        var game = PlayedMatch.Duels().First(duel => duel.Game.State.ActiveAbility == null).Game;
        var (state, side) = (game.State, game.State.Attack!.Teams[game.PlayerIndex]);
        state.SkillFlipNoMatchPenalty = mustMatch;
        // A flip is written as m or x for match or none, one digit of skill and an optional bonus:
        // m3+1 is a match of skill 3 with bonus 1. Its place in the list is also the index of the
        // card whose skill is overwritten.
        side.FlippedCards = [.. flips.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select((flip, card) =>
        {
            game.PlayerTeam.State.Cards[card].Skill = new(flip[1] - '0', flip[1] - '0');
            return new FlippedCard { Card = card, Matches = flip[0] == 'm', BonusBoost = flip.Length > 2 ? flip[3] - '0' : 0 };
        })];
        using var stage = new MomentStage<AttackScreenViewModel>();
        var duel = new AttackScreenModel(game);

        stage.Finish(stage.View.TransitionToModel(duel));

        Assert.Equal(duel.Player!.Card.OwnValue + gain, stage.View.Totals.Player);
        Assert.Equal(gain, duel.Player.FlippedCards.Gain);
    }

    [Fact]
    public void The_shotblocker_is_seen_to_arrive()
    {
        var (game, _) = Find("shotblocker");
        var duel = new AttackScreenModel(game);
        using var stage = new MomentStage<AttackScreenViewModel>();
        int Defence() => duel.PlayerAttacking ? stage.View.Totals.Opponent : stage.View.Totals.Player;
        var defender = game.Teams[1 - game.State.Attack!.AttackingTeam].Cards[DefenderOf(duel).Card.CardModel.CardIndex];
        var onPitch = defender.LastState!.Defence.Value;

        _ = stage.View.TransitionToModel(duel);
        // Waiting for sounds instead of seconds ties the checks to the steps of the animation. At
        // the boost sound the total is still the one from the pitch, and by the first card flip
        // the shotblocker's 1 has been added.
        while (!stage.Heard.Any(sound => sound.StartsWith("UI_CARDBOOST", StringComparison.Ordinal)))
            stage.Step(0.05);
        Assert.Equal(onPitch, Defence());
        while (!stage.Heard.Contains("CARDFLIP"))
            stage.Step(0.05);
        Assert.Equal(onPitch + 1, Defence());
        // His part stays a number of its own when the flips have added theirs.
        while (!stage.Heard.Any(sound => sound.StartsWith("UI_ATTACKFINAL", StringComparison.Ordinal)))
            stage.Step(0.05);
        Assert.Contains("+1", stage.Texts);
        Assert.Contains($"+{DefenderOf(duel).FlippedCards.Gain}", stage.Texts);
    }

    [Fact]
    public void A_duel_that_is_shown_again_or_returned_to_keeps_its_totals()
    {
        var (game, _) = Find("two-flips");
        using var stage = new MomentStage<AttackScreenViewModel>();
        stage.Finish(stage.View.TransitionToModel(new(game)));
        var (totals, texts) = (stage.View.Totals, stage.Texts);

        // State and previous state are the same here, so nothing is left to play and the
        // transition must be complete before any step.
        var again = stage.View.TransitionToModel(new(PlayedMatch.Game(game.State, game.State, game.PlayerIndex)));
        Assert.True(again.IsCompletedSuccessfully);
        Assert.Equal(totals, stage.View.Totals);

        stage.View.Model = new(game);
        stage.Step(0.1);
        Assert.Equal(texts.Order(), stage.Texts.Order());
    }

    [Theory]
    [InlineData("two-flips")]
    [InlineData("shotblocker")]
    public void Leaving_the_match_at_any_moment_cancels_the_duel(string kind)
    {
        var (game, _) = Find(kind);
        // A fresh stage for each moment, at 0.1, 0.33, 0.56 s and so on, catches the duel in its
        // different phases.
        for (var seconds = 0.1; seconds < 7; seconds += 0.23)
        {
            using var stage = new MomentStage<AttackScreenViewModel>(game);
            var duel = stage.View.TransitionToModel(new(game) { PitchCards = stage.Pitch!.Pitch.Cards.GetCards });
            stage.Step(seconds);
            // Must be read before the unload: a duel that ended by itself has nothing to cancel,
            // but one that was still running may end in no other way than cancelled.
            var hadEnded = duel.IsCompletedSuccessfully;
            stage.Runtime.Scenes.Unload(stage.Scene);
            stage.Step(0.2);
            Assert.True(hadEnded || duel.IsCanceled, $"After {seconds:0.00} s: {duel.Status} {duel.Exception}");
        }
    }

    [Theory(Explicit = true)]
    [MemberData(nameof(KindNames))]
    public void Film(string kind)
    {
        var (game, next) = Find(kind);
        using var stage = new MomentStage<AttackScreenViewModel>(game, kind == "drawn" ? "de" : "en");
        async Task Play()
        {
            await stage.View.TransitionToModel(new(game) { PitchCards = stage.Pitch!.Pitch.Cards.GetCards });
            stage.SavePicture($"duel-{kind}");
            await stage.View.TransitionToModel(new(next));
        }

        var duel = Play();
        stage.Runtime.SaveFilm($"duel-{kind}", kind is "two-flips" or "shotblocker" ? 10.35 : 8.05, 24);
        stage.Finish(duel);
    }

    static TeamAttack DefenderOf(AttackScreenModel duel) => (duel.PlayerAttacking ? duel.Opponent : duel.Player)!;

    /// <summary>
    /// Duels is lazy, so matches are played only until one fits; if none of the 200 does, First
    /// throws.
    /// </summary>
    static (GameModel Game, GameModel Next) Find(string kind) => PlayedMatch.Duels().First(duel => Kinds[kind](new(duel.Game)));
}

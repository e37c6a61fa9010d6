/*
 * Saves pictures and films of the match screen for a person to judge; nothing is asserted, and the
 * tests run only when asked for explicitly. Each one takes a recorded or altered GameModel, and
 * Begin puts a stage just before it and starts its play. The film or picture then moves the time
 * on.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.Match.Duel;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Hud;

/// <summary>Panels, ribbons and prompts on the whole screen of a match, to be looked at.</summary>
public class HudFilms
{
    static readonly SKRect Panel = SKRect.Create(540, 1620, 540, 300), TurnRow = SKRect.Create(0, 1190, 1080, 180);

    static readonly Dictionary<string, Func<MatchScreenModel, bool>> Moments = new()
    {
        ["phase"] = model => model is { PhaseBannerModel: { IsPlayer: true, CanPlayGoalkeeper: true } },
        ["phase-opponent"] = model => model.PhaseBannerModel is { IsPlayer: false, ActionLimit: 1 },
        ["period"] = model => model is { HalfTimeBannerModel.Show: true, PossessionFlipModel.PossessionDecided: false },
        ["skipped"] = model => model.AttackSkippedBannerModel.Show,
        ["ability-opponent"] = model => model.AbilityBannerModel is { Show: true, IsPlayer: false },
        ["discard"] = model => model.DiscardingBannerModel.Show,
        ["pick-on-pitch"] = model => model.ActiveCardSelectionModel.Show,
        ["pick-cards"] = model => model.PickCardsSelectionModel.Show,
    };

    [Theory(Explicit = true)]
    [InlineData("en")]
    [InlineData("de")]
    public void Ribbons_and_prompts(string language)
    {
        foreach (var (name, moment) in Moments)
        {
            // One model serves two stages: the first is stepped to 0.9 seconds for the still, so
            // the film needs a fresh one to show the ribbon from its start.
            var game = WithWidestNames(ReplayedScreen.Find(moment));
            using (var stage = Begin(game, language))
            {
                stage.Step(0.9);
                stage.SavePicture($"hud-{name}-{language}");
            }
            using var filmed = Begin(game, language);
            filmed.Runtime.SaveFilm($"hud-{name}-{language}", 2.2);
        }
    }

    [Fact(Explicit = true)]
    public void Panels()
    {
        Film("energy-gained", HudMoments.Energy(2, 0), 0.36, Panel);
        Film("energy-spent", HudMoments.Energy(-2, 0), 0.36, Panel);
        Film("energy-stolen", HudMoments.Energy(1, -1), 0.36, null);
        Film("pile-grows", HudMoments.Discard(), 1.3, Panel);
        Film("reshuffle", HudMoments.Reshuffle(), 1.3, Panel);

        static void Film(string name, GameModel game, double seconds, SKRect? part)
        {
            using var stage = Begin(game);
            stage.Runtime.SaveFilm($"hud-{name}", seconds, 12, part);
        }
    }

    [Fact(Explicit = true)]
    public void The_last_seconds()
    {
        // Deadlines are whole Unix seconds, so dropping the fraction puts this one 13 to 14
        // seconds ahead. The film lasts 14.4 seconds and advances the stage's clock by a frame at
        // each step, which carries the countdown along.
        var soon = (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds() + 14;
        using var stage = Begin(ReplayedScreen.After(HudMoments.OwnTurn, state => state.InputRequired!.Deadline = soon));
        var frame = TimeSpan.FromSeconds(TestGame.Frame);
        stage.Runtime.SaveFilm("hud-clock", 14.4, 24, TurnRow, _ => stage.Clock.Advance(frame));
    }

    static GameModel WithWidestNames(GameModel game)
    {
        // The names are changed in a clone, so the model passed in keeps its own, and a new model
        // is then built around the clone with the same last state and player.
        var state = game.State.Clone();
        foreach (var team in state.GameContext.TeamData)
            team.Name = HudMoments.WidestName;
        return RecordedMatch.Game(state, game.LastState, game.PlayerIndex);
    }

    /// <summary>
    /// StandBefore has to come first, as it sets the scene from which Play moves on. Play is not
    /// awaited: it advances only as the caller steps or films the stage, which the caller must also
    /// dispose.
    /// </summary>
    static MomentStage<ReplayedScreen> Begin(GameModel game, string language = "en")
    {
        var stage = new MomentStage<ReplayedScreen>(language: language);
        stage.View.StandBefore(game);
        _ = stage.View.Play(game);
        return stage;
    }
}

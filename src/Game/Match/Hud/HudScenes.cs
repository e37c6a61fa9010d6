/*
 * Builds test scenes that show the HUD from fixed models, without a running match. Over stacks
 * pitch, turn controls, hand warning and both team panels, with room for another pitch or
 * something on top, and fills grid, field and turn controls on start. The ribbon scenes set banner
 * views one below another instead, through Held, which gives each its model, moves it to its row
 * and shows it. The shared models and Turn are internal, so scenes elsewhere in the assembly can
 * use them.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Recorded;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Panels, turn controls and ribbons over an empty pitch.</summary>
static class HudScenes
{
    /// <summary>As long and as wide as a name can be.</summary>
    internal const string LongestName = "Wolfgang Hammermeier";

    /// <summary>
    /// Strikes and MaxStrikes stay null: the panel then has three strike places and lights none.
    /// </summary>
    internal static readonly TeamPanelModel Player = new()
    {
        Name = "Mirela_K", GoalScore = 2, MaxGoals = 3, DeckSize = 8, DiscardPileSize = 5, Energy = 7,
    };

    const string MatchId = "7f3ab91c04de";

    /// <summary>
    /// Twenty letters put the name in narrow type, since the panel keeps wide letters up to 13; one
    /// strike of three is lit.
    /// </summary>
    internal static readonly TeamPanelModel Opponent = new()
    {
        Name = LongestName, GoalScore = 1, MaxGoals = 3, DeckSize = 10, DiscardPileSize = 14, Energy = 10, Strikes = 1,
    };

    /// <summary>The player's turn, with this much of it left.</summary>
    internal static TurnControlsModel Turn(Runtime runtime, int seconds) => new()
    {
        TurnNumber = 6, MaxTurns = 12, IsBeforeBreak = true, CurrentPhase = GamePhase.Positioning, MatchId = MatchId,
        AlertTimeSeconds = 10, PlayerTurn = true, CanYield = true, CanSurrender = true,
        InputTimeModel = new() { Duration = 60, Deadline = runtime.TimeProvider.GetUtcNow().UtcDateTime.AddSeconds(seconds) },
    };

    /// <summary>The screen of a match without its cards, and something over it.</summary>
    internal static SceneObject Over(
        SceneObject? pitch = null, SceneObject? all = null, bool isOpponentsTurn = false, bool warnsOfFullHand = true) =>
        new SceneObject("Hud",
            new PitchStage().Out(out var stage).Object,
            pitch ?? new SceneObject(),
            new TurnControlsViewModel().Out(out var turn),
            new HandFullWarningViewModel { Model = new(Show: warnsOfFullHand, MaxHandSize: 5) },
            new TeamPanelViewModel(isPlayerPanel: true) { Model = Player },
            new TeamPanelViewModel(isPlayerPanel: false) { Model = Opponent },
            all ?? new SceneObject())
        .And(new OnStart(() =>
        {
            // Grid and field take a recorded state, the first with a phase, while the panels keep
            // their fixed models, so the two need not agree.
            var game = RecordedMatch.First(game => game.State.Phase != null);
            (stage.Grid.Model, stage.Field.Model) = (new CardGridModel(game), new FieldModel(game));
            // The deadline lies 42 seconds ahead of the runtime's clock, out of a Duration of 60
            // and above the alert at 10. Both turn flags come from isOpponentsTurn, so exactly one
            // is true.
            turn.Model = Turn(turn.Runtime, 42) with
            {
                PlayerTurn = !isOpponentsTurn, OpponentTurn = isOpponentsTurn, MatchId = warnsOfFullHand ? MatchId : "",
            };
        }));

    [TestScene("hud")]
    static SceneObject OwnTurn() => Over();

    [TestScene("hud-opponent")]
    static SceneObject OpponentsTurn() => Over(isOpponentsTurn: true);

    /// <summary>What the abilities of one side say.</summary>
    [TestScene("hud-abilities")]
    static SceneObject OwnAbilities() => Abilities(isPlayer: true);

    [TestScene("hud-abilities-opponent")]
    static SceneObject OpponentsAbilities() => Abilities(isPlayer: false);

    static SceneObject Abilities(bool isPlayer)
    {
        (AbilityType Type, string Id)[] abilities =
        [
            (AbilityType.Activate, "_STUN"), (AbilityType.Activate, "_BOOST"),
            (AbilityType.Champion, ""), (AbilityType.TikiTaka, ""),
            (AbilityType.Revitalizer, ""), (AbilityType.Deploy, ""), (AbilityType.FirstTouch, ""), (AbilityType.ZonalMarking, ""),
        ];
        // Rows start at 130 and lie 236 apart: the third is at 130 + 236 * 2 = 602, the eighth at
        // 1782.
        return Page([.. abilities.Select((ability, row) => Held(
            new AbilityBannerViewModel(),
            new() { Show = true, PlayerName = "Ama Quillard", Ability = ability.Type, AbilityId = ability.Id, IsPlayer = isPlayer },
            130 + 236 * row))]);
    }

    [TestScene("hud-ribbons")]
    static SceneObject Ribbons()
    {
        // HasBall and CanPlayGoalkeeper stay false, so this ribbon gets the defence text; its Fast
        // copy below gets fastRule, with an ActionLimit of 1.
        var phase = new PhaseBannerModel { Show = true, Phase = GamePhase.Positioning, PlayerName = LongestName, IsPlayer = true };
        var ability = new AbilityBannerModel
        {
            Show = true, PlayerName = "Ama Quillard", Ability = AbilityType.Playmaker,
        };
        return Page(
            Held(new PhaseBannerViewModel(), phase, 150),
            Held(new PhaseBannerViewModel(), phase with { Phase = GamePhase.Fast, ActionLimit = 1, IsPlayer = false }, 410),
            Held(new HalfTimeBannerViewModel(), new HalfTimeBannerModel(Show: true, HalfTimeType.InjuryTime), 690),
            Held(new AbilityBannerViewModel(), ability with { IsPlayer = true }, 970),
            Held(new AbilityBannerViewModel(AbilityBannerType.Attack), ability with { Ability = AbilityType.Shotblocker, Defence = 1 }, 1180),
            Held(new AttackSkippedBannerViewModel(), new AttackSkippedBannerModel(Show: true, AttackSkippedReason.LooseBall), 1390),
            Held(new DiscardingBannerViewModel(), new DiscardingBannerModel(Show: true, MaxHandSize: 5, DiscardAmount: 2), 1640));
    }

    /// <summary>A ribbon that stays, without the shade that it has for the pitch.</summary>
    static SceneObject Held<T>(BannerViewModel<T> view, T model, float y) where T : class, IBannerModel => view.And(new OnStart(() =>
    {
        // The place has to be set after the model: PhaseBannerViewModel.Layout chooses a CentreY
        // of its own and would overwrite an earlier one.
        view.TransitionToModel(model).RunOn();
        (view.Banner.CentreY, view.Banner.Shade) = (y, 0);
        view.Banner.Show().RunOn();
    }));
}

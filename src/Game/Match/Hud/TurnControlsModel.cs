using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Whose turn it is, how long it lasts, and whether the player may end it.</summary>
public sealed record TurnControlsModel()
{
    /// <summary>The hints on the button that ends the turn, by the cue of the lesson.</summary>
    public static readonly IReadOnlyDictionary<string, LocalizedString> Tooltips = new Dictionary<string, LocalizedString>
    {
        ["highlightFirstEndTurn"] = "academy.firstYield",
        ["highlightFirstEndTurnRework"] = "academy.firstYield",
        ["highlightEndTurn"] = "academy.yield",
        ["highlightEndTurnNoAction"] = "academy.noActionYield",
        ["highlightEndTurnNoActionRework"] = "academy.noActionYield",
        ["highlightEndTurnNoAction3rdMatchRework"] = "academy.noActionYield3rdMatch",
    };

    public TurnControlsModel(GameModel game, int alertTimeSeconds) : this()
    {
        var state = game.State;
        (TurnNumber, MaxTurns, ExtraTurns) = (state.TurnNumber + 1, state.MaxTurns, state.ExtraTurns);
        (ExtraTimeNow, IsBeforeBreak) = (state.ExtraTimeNow, new HalfTimeBannerModel(game).IsBeforeBreak);
        (MatchId, AlertTimeSeconds) = (game.MatchId, alertTimeSeconds);
        (CurrentPhase, ShowPhase) = (state.Phase?.Phase ?? GamePhase.Invalid, !state.HidePhaseUI);
        PhaseRule = state.Phase switch
        {
            null => default(LocTextData?),
            { Phase: GamePhase.Fast } fast => new LocTextData("hud.phase.allows.fast", Values(("ActionLimit", fast.ActionLimit))),
            { CanPlayGoalkeeper: true } => "hud.phase.allows.goalkeeper",
            { } phase => phase.Team == state.Ball.Team ? "hud.phase.allows.attack" : "hud.phase.allows.defence",
        };
        if (state.InputRequired is not { } request)
        {
            if (state.Phase is not { } phase)
                return;
            HasActed = game.HasActed;
            if (state.Teams[phase.Team] is { Deadline: not null } team)
                InputTimeModel = new TimeRemainingModel(team.Duration, team.Deadline, useNetworkTime: true, formatTime: false);
            return;
        }
        InputTimeModel = TimeFor(request);
        RequestId = request.Id;
        PlayerTurn = request.TeamIndex == game.PlayerIndex;
        OpponentTurn = !PlayerTurn;
        // The line that says what has to go needs the room.
        if (PlayerTurn && request.Type == InputRequired.DiscardCard)
            MatchId = "";
        CanSurrender = PlayerTurn && state.CanSurrender;
        CanYield = PlayerTurn && request.Type == InputRequired.ChooseAction
            && MatchJson.Read<ChooseActionInputPayload>(request.Payload) is { CanYield: true };
        if (CanYield && game.Ftue.Stage is { } stage && Tooltips.TryGetValue(stage, out var tooltip))
            Tooltip = tooltip;
    }

    /// <summary>From 1.</summary>
    public int TurnNumber { get; init; }

    public int MaxTurns { get; init; }

    public int ExtraTurns { get; init; }

    public bool ExtraTimeNow { get; init; }

    /// <summary>Half-time follows on this turn.</summary>
    public bool IsBeforeBreak { get; init; }

    /// <summary>How long before the deadline the time begins to press; 0 for never.</summary>
    public int AlertTimeSeconds { get; init; }

    /// <summary>Of the question to whoever is asked. It comes once more when the server has refused the answer.</summary>
    public string? RequestId { get; init; }

    /// <summary>The player is asked something. Between two requests it is nobody's turn.</summary>
    public bool PlayerTurn { get; init; }

    public bool OpponentTurn { get; init; }

    /// <inheritdoc cref="GameModel.HasActed"/>
    public bool HasActed { get; init; }

    public bool IsPlayersTime => PlayerTurn || HasActed;

    public bool CanYield { get; init; }

    public bool CanSurrender { get; init; }

    public string MatchId { get; init; } = "";

    public GamePhase CurrentPhase { get; init; }

    public bool ShowPhase { get; init; } = true;

    /// <summary>What the phase allows, for whoever asks.</summary>
    public LocTextData? PhaseRule { get; init; }

    public TimeRemainingModel? InputTimeModel { get; init; }

    public LocalizedString? Tooltip { get; init; }

    public Action? YieldClicked { get; set; }

    public Action? SurrenderClicked { get; set; }

    /// <summary>Answers a press on the phase.</summary>
    public Action<LocTextData, SceneObject>? Explain { get; set; }

    /// <summary>Told when a button is pressed that is off in the player's own turn.</summary>
    public Action<SceneObject>? YieldRefused { get; set; }

    public Action<SceneObject>? SurrenderRefused { get; set; }

    public static TimeRemainingModel TimeFor(InputRequired request) =>
        new(request.Duration, request.Deadline, useNetworkTime: true, formatTime: false);
}

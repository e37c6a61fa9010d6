using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>
/// A state as the player sees it: every card, slot and ability with what may be done with it now, and with what the drag in
/// progress does. Built anew for every state that is shown.
/// </summary>
public sealed class GameModel
{
    public GameModel(
        GameState state, GameState? lastState, int playerIndex, int opponentIndex, string matchId, InputState? inputState,
        LocalDataState localDataState, GameMode gameMode)
    {
        (State, LastState, InputState) = (state, lastState, inputState);
        (PlayerIndex, OpponentIndex, MatchId, GameMode) = (playerIndex, opponentIndex, matchId, gameMode);
        Teams = new TeamModel[state.Teams.Length];
        for (var team = 0; team < Teams.Length; team++)
            Teams[team] = new TeamModel(this, state, lastState, team, playerIndex, inputState, localDataState);
        Ftue = new FtueModel(state, lastState);
    }

    public GameState State { get; }

    /// <summary>What was shown before. One-shot records count as new when it had other ones.</summary>
    public GameState? LastState { get; }

    public InputState? InputState { get; }

    public TeamModel[] Teams { get; }

    public FtueModel Ftue { get; }

    public int PlayerIndex { get; }

    public int OpponentIndex { get; }

    public string MatchId { get; }

    public GameMode GameMode { get; }

    /// <summary>The player has answered in the middle of his phase, and what comes next isn't known yet.</summary>
    public bool HasActed => State is { InputRequired: null, Phase: { } phase } && phase.Team == PlayerIndex;

    public TeamModel PlayerTeam => Teams[PlayerIndex];

    public TeamModel OpponentTeam => Teams[OpponentIndex];
}

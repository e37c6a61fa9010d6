using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Recorded;

namespace Fieldmark.Game.Tests.Match.Hud;

/// <summary>The whole screen of a match, for moments of the recorded one.</summary>
sealed class ReplayedScreen : Component
{
    public ReplayedScreen()
    {
        Screen.PlayerHand.Initialise(Screen.Pitch.Grid);
        Screen.OpponentHand.Initialise(Screen.Pitch.Grid);
        this.And(new RecordedPictures()).Children(Screen);
    }

    public MatchScreenViewModel Screen { get; } = new();

    /// <summary>The first moment at which this holds for one of the two teams.</summary>
    public static GameModel Find(Func<MatchScreenModel, bool> moment) =>
        RecordedMatch.All(0).Concat(RecordedMatch.All(1)).First(game => moment(ModelOf(game)));

    /// <summary>A state that follows this one with something changed.</summary>
    public static GameModel After(GameModel game, Action<GameState> change)
    {
        var state = game.State.Clone();
        change(state);
        return RecordedMatch.Game(state, game.State, game.PlayerIndex);
    }

    /// <summary>Stands at the state before this moment.</summary>
    public void StandBefore(GameModel game)
    {
        Screen.Model = ModelOf(RecordedMatch.Game(game.LastState!, game.LastState, game.PlayerIndex));
        for (var step = 0; step < 40; step++)
            Runtime.Step(0.05);
    }

    public Task Play(GameModel game) => Screen.TransitionToModel(ModelOf(game));

    static MatchScreenModel ModelOf(GameModel game) => new(game, alertTimeSeconds: 10, isScored: false);
}

using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>The cue of a lesson that begins with a state, if there is one.</summary>
public sealed record FtuePopupControllerModel(string? PopupId)
{
    public FtuePopupControllerModel(GameModel game) : this(game.Ftue.NewStage) { }
}

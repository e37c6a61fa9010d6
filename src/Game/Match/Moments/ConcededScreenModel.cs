using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The opponent gives up, in the first state that says so.</summary>
public sealed class ConcededScreenModel
{
    public ConcededScreenModel(GameModel game)
    {
        if (game.State.TeamConceded is not { } concession || concession.Id == game.LastState?.TeamConceded?.Id)
            return;
        if (concession.Team == game.OpponentIndex)
            (Conceded, PlayerName) = (true, game.OpponentTeam.Data.Name);
    }

    public bool Conceded { get; }

    public string PlayerName { get; } = "";
}

using System.Diagnostics.CodeAnalysis;
using Fieldmark.Art;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Moments;

/// <summary>A goal, in the state in which it falls.</summary>
public sealed class GoalScreenModel
{
    public GoalScreenModel(GameModel game)
    {
        if (Array.Find(game.Teams, static team => team.State.Goals > (team.LastState?.Goals ?? 0)) is not { } scoring)
            return;
        IsPlayer = scoring.IsPlayer;
        (PlayerGoals, OpponentGoals) = (game.PlayerTeam.State.Goals, game.OpponentTeam.State.Goals);
        Scorer = LastCarrier(scoring) is { } carrier ? ActiveCardModel.FactsOf(carrier) : Figures.StarOf(scoring);
    }

    [MemberNotNullWhen(true, nameof(Scorer))]
    public bool GoalScored => Scorer != null;

    /// <summary>It has ended the match.</summary>
    public bool IsLast { get; set; }

    public bool IsPlayer { get; }

    public int PlayerGoals { get; }

    public int OpponentGoals { get; }

    public CardFacts? Scorer { get; }

    /// <summary>The goal has cleared the pitch; who had the ball is known from the state before.</summary>
    static CharacterModel? LastCarrier(TeamModel team)
    {
        if (team.Game.LastState?.Ball is not { } ball || ball.Team != team.TeamIndex)
            return null;
        var column = team.LastState?.ActiveCards.ElementAtOrDefault(ball.Position.X) ?? [];
        return ball.Position.Y < column.Length ? team.Cards.ElementAtOrDefault(column[ball.Position.Y]) : null;
    }
}

using System.Diagnostics.CodeAnalysis;
using Fieldmark.Art;
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The result of the match, once there is one.</summary>
public sealed class MatchEndScreenModel
{
    public MatchEndScreenModel(GameModel game)
    {
        if (game.State.EndState is not { } end)
            return;
        PlayerWon = end.WinningTeam < 0 ? null : end.WinningTeam == game.PlayerIndex;
        var loser = PlayerWon switch { true => game.OpponentTeam.State, false => game.PlayerTeam.State, null => null };
        if (end.Conceded)
            WinReason = loser?.Strikes >= loser?.StrikeLimit ? WinReason.Strikes : WinReason.Concede;
        GameMode = game.GameMode;
        CountsForNewWeek = GameMode == GameMode.Competitive && end.InNewWeek;
        if (GameMode == GameMode.Competitive && WinReason != WinReason.Goals)
            AwardedGoals = GoalDifference(game.PlayerTeam, game.OpponentTeam, PlayerWon);
        PlayerState = StateOf(game.PlayerTeam, game.OpponentTeam, PlayerWon);
        OpponentState = StateOf(game.OpponentTeam, game.PlayerTeam, !PlayerWon);
        Footballer = Figures.StarOf(PlayerWon == false ? game.OpponentTeam : game.PlayerTeam);
    }

    [MemberNotNullWhen(true, nameof(PlayerState), nameof(OpponentState), nameof(Footballer))]
    public bool GameOver => PlayerState != null && OpponentState != null && Footballer != null;

    public GameMode GameMode { get; }

    public TeamState? PlayerState { get; }

    public TeamState? OpponentState { get; }

    /// <summary>None for a draw.</summary>
    public bool? PlayerWon { get; }

    public WinReason WinReason { get; }

    /// <summary>It belongs to no record that the two brought along.</summary>
    public bool CountsForNewWeek { get; }

    /// <summary>
    /// What a match that was given up, or lost by strikes, adds to the player's goal difference in the cup. The score doesn't tell it.
    /// </summary>
    public int? AwardedGoals { get; }

    /// <summary>One of the winners; after a draw one of the player's. The strongest attacker, unless a scorer is known.</summary>
    public CardFacts? Footballer { get; private set; }

    public Action? EndClicked { get; set; }

    /// <param name="lastScorers">By whether they play for the player.</param>
    public void ShowScorer(IReadOnlyDictionary<bool, CardFacts> lastScorers)
    {
        if (GameOver)
            Footballer = lastScorers.GetValueOrDefault(PlayerWon != false, Footballer);
    }

    TeamState StateOf(TeamModel team, TeamModel other, bool? won)
    {
        var nameplate = new PlayerNameplateModel(team);
        if (GameMode == GameMode.Competitive && !CountsForNewWeek)
            nameplate = WithThisMatch(nameplate, won, GoalDifference(team, other, won));
        return new(nameplate, team.State.Goals, team.State.Strikes ?? 0, IsSentOff: WinReason == WinReason.Strikes && won == false);
    }

    /// <summary>Whoever is left alone on the pitch is counted the goals that were still possible.</summary>
    int GoalDifference(TeamModel team, TeamModel other, bool? won)
    {
        if (WinReason == WinReason.Goals)
            return team.State.Goals - other.State.Goals;
        var maxGoals = team.Game.State.MaxGoals;
        return won == false ? -maxGoals : maxGoals - other.State.Goals;
    }

    static PlayerNameplateModel WithThisMatch(PlayerNameplateModel record, bool? won, int goalDifference) => record with
    {
        Points = record.Points + won switch { true => 3, false => 0, null => 1 },
        Wins = record.Wins + (won == true ? 1 : 0),
        Draws = record.Draws + (won == null ? 1 : 0),
        Loses = record.Loses + (won == false ? 1 : 0),
        GoalDifference = record.GoalDifference + goalDifference,
    };

    /// <param name="NameplateModel">With this match counted, if it counts.</param>
    /// <param name="IsSentOff">Its strikes have cost the team the match.</param>
    public sealed record TeamState(PlayerNameplateModel NameplateModel, int Goals, int Strikes, bool IsSentOff);
}

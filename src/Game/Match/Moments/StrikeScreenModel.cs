using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Moments;

/// <summary>A strike, in the state in which a team earns it.</summary>
public sealed class StrikeScreenModel
{
    public StrikeScreenModel(GameModel game)
    {
        if (Array.Find(game.Teams, static team => team.State.Strikes > (team.LastState?.Strikes ?? 0)) is not { } booked)
            return;
        (StrikeEarned, Player, Name) = (true, booked.IsPlayer, booked.Data.Name);
        (NumStrikes, MaxStrikes) = (booked.State.Strikes ?? 0, booked.State.StrikeLimit ?? 0);
        IsFoul = game.LastState?.Attack != null;
    }

    public bool StrikeEarned { get; }

    /// <summary>It is the player's.</summary>
    public bool Player { get; }

    public string Name { get; } = "";

    public int NumStrikes { get; }

    public int MaxStrikes { get; }

    /// <summary>It follows a duel. Any other strike is for letting the time run out.</summary>
    public bool IsFoul { get; }

    public bool IsFinal => NumStrikes >= MaxStrikes;
}

using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Tests.Match.Hud;

/// <summary>States in which one thing happens to the panels, in the middle of the player's turn.</summary>
static class HudMoments
{
    /// <summary>As many letters as the backend takes, and wide ones.</summary>
    public const string WidestName = "WOLVERHAMPTON WOMBAT";

    public static GameModel OwnTurn => ReplayedScreen.Find(model =>
        model is { TurnControlsModel.CanYield: true, PlayerPanelModel: { DiscardPileSize: > 5, Energy: > 2 and < 8 } }
        && model.OpponentPanelModel.Energy > 0);

    public static GameModel Energy(int player, int opponent) => Changed((ours, theirs) =>
        (ours.Energy, theirs.Energy) = (ours.Energy + player, theirs.Energy + opponent));

    public static GameModel Reshuffle() => Changed((ours, _) => (ours.Deck, ours.DiscardPile) = ([.. ours.Deck, .. ours.DiscardPile], []));

    public static GameModel Discard() => Changed((ours, _) =>
        (ours.Hand, ours.DiscardPile) = (ours.Hand[..^1], [.. ours.DiscardPile, ours.Hand[^1]]));

    static GameModel Changed(Action<TeamState, TeamState> change)
    {
        var game = OwnTurn;
        return ReplayedScreen.After(game, state => change(state.Teams[game.PlayerIndex], state.Teams[game.OpponentIndex]));
    }
}

/*
 * Registers three scenes with the Autofac container, each under a name, with the function that
 * builds it and a path; the matchmaking path carries the game mode as a parameter.
 */
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Lobby;

namespace Fieldmark.Game.Match;

/// <summary>Binds the way into a match, and the match itself.</summary>
public sealed class MatchModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterScene("DeckSelection", LobbyScenes.DeckSelection, "/frontend/deck-selection");
        builder.RegisterScene("Matchmaking", LobbyScenes.Matchmaking, "/matchmaking/:MatchmakingGameMode");
        builder.RegisterScene("Match", MatchScene.Build, "/match");
    }
}

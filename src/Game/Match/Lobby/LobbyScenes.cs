/*
 * Builds each page of the lobby by creating its view and handing that same instance to the loader,
 * which supplies the view with its models.
 */
namespace Fieldmark.Game.Match.Lobby;

/// <summary>The two screens on the way into a match.</summary>
static class LobbyScenes
{
    public static DeckSelectionScreenLoader DeckSelection() =>
        Page(new DeckSelectionScreenViewModel().Out(out var view)).With(new DeckSelectionScreenLoader { ViewModel = view });

    public static MatchmakingLocationLoader Matchmaking() => Page(new MatchmakingScreenViewModel().Out(out var view))
        .With(new MatchmakingLocationLoader { ViewModel = view, NavigateBackOnError = true });
}

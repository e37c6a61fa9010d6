using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>What the prompts read from a state.</summary>
static class Requests
{
    /// <summary>What the player is asked, if it is of this type and not the opponent who is asked.</summary>
    public static T? Asked<T>(this GameModel game, string type) where T : class =>
        game.State.InputRequired is { } request && request.TeamIndex == game.PlayerIndex && request.Type == type
            ? MatchJson.Read<T>(request.Payload)
            : null;

    /// <summary>Whether the server would take this many cards.</summary>
    public static bool Allows(this PickActiveCardsPayload pick, int picked) => picked == pick.Num || picked < pick.Num && pick.Optional;
}

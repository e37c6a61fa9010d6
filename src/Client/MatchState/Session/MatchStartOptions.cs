using Fieldmark.Client.Core;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>What a match is joined with, for the first time or again.</summary>
public class MatchStartOptions(FindMatchResponse.Types.MatchFound matchFoundResponse, GameMode gameMode, int startIndex)
{
    public FindMatchResponse.Types.MatchFound MatchFoundResponse { get; } = matchFoundResponse;

    /// <summary>The last state that the player has seen, so that nothing is shown twice; -1 in a new match.</summary>
    public int StartIndex { get; } = startIndex;

    /// <summary>The game was started anew while the match went on.</summary>
    public bool Reconnecting { get; set; }

    public GameMode GameMode { get; } = gameMode;

    /// <summary>From then on nobody comes back to the match after a restart; never when it is empty.</summary>
    public DateTimeOffset? ReconnectTime { get; set; }
}

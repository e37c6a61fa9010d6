using Fieldmark.Backend.Players;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Backend.Modes;

public enum GameMode { Academy, Training, Friendly, Competitive }

/// <summary>
/// A player who wants a match and may have one. <see cref="CardIds"/> is a valid deck, the goalkeeper among them;
/// in the academy it is empty and <see cref="Stage"/> names the match.
/// </summary>
public sealed record MatchSearch(GameMode Mode, Player Player, IReadOnlyList<string> CardIds, int Season, string Stage);

/// <summary>Finds opponents.</summary>
public interface IMatchmaker
{
    /// <summary>
    /// Ends with the match to join; where its server is, the caller knows. Texts given to <paramref name="tell"/> show on the player's
    /// screen meanwhile.
    /// <paramref name="gaveUp"/> is cancelled when the player no longer waits.
    /// </summary>
    Task<FindMatchResponse.Types.MatchFound> Find(MatchSearch search, Func<string, Task> tell, CancellationToken gaveUp);
}

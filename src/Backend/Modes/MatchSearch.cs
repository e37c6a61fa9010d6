using Fieldmark.Backend.Players;

namespace Fieldmark.Backend.Modes;

/// <summary>
/// A player who wants a match and may have one. <see cref="CardIds"/> is a valid deck, the goalkeeper among them;
/// in the academy it is empty and <see cref="Stage"/> names the match.
/// </summary>
public sealed record MatchSearch(GameMode Mode, Player Player, IReadOnlyList<string> CardIds, int Season, string Stage);

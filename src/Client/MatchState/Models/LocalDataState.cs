using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>What the client itself adds to a state that it shows.</summary>
/// <param name="AlertTimeSeconds">How long before its end a turn begins to press.</param>
/// <param name="CardData">Definitions by card id; a card may be unknown here.</param>
public sealed record LocalDataState(int AlertTimeSeconds, IReadOnlyDictionary<string, CardData?> CardData);

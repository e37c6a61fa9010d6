namespace Fieldmark.Client.PlayerState;

/// <summary>A deck of the player.</summary>
/// <param name="Season">The number of the season whose cards it holds. Ids repeat in every season.</param>
public readonly record struct Deck(string Id, IReadOnlyList<string> CardIds, int Season);

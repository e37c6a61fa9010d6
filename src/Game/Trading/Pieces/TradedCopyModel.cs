using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>The copy that a trade is about.</summary>
/// <param name="Card">None when this client doesn't know the card.</param>
public sealed record TradedCopyModel(CardData? Card, bool IsPrintable, string? CardBackId);

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>One award.</summary>
/// <param name="IsNew">The player has not seen it yet.</param>
public sealed record AwardItemModel(string SpriteId, bool IsNew);

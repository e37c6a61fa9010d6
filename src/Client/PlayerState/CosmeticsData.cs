namespace Fieldmark.Client.PlayerState;

/// <summary>The cosmetic items that the player owns.</summary>
public sealed record CosmeticsData(CosmeticState[] States);

/// <summary>A cosmetic item, and whether the player has put it on.</summary>
public readonly record struct CosmeticState(string Id, CosmeticType Type, bool Equipped);

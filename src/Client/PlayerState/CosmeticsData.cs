namespace Fieldmark.Client.PlayerState;

/// <summary>The cosmetic items that the player owns.</summary>
public sealed record CosmeticsData(CosmeticState[] States)
{
    /// <summary>The id of the one that the player has put on; null when there is none of this kind.</summary>
    public string? Equipped(CosmeticType type) => States.FirstOrDefault(state => state.Equipped && state.Type == type).Id;
}

/// <summary>A cosmetic item, and whether the player has put it on.</summary>
public readonly record struct CosmeticState(string Id, CosmeticType Type, bool Equipped);

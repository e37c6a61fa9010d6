using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.PlayerState;

/// <summary>Tiers as the backend and the card data name them.</summary>
public static class CardTierExtensions
{
    public static string ToAPI(this CardTier tier) => tier switch
    {
        >= CardTier.Tier2 and <= CardTier.Tier9 => $"Tier {(int)tier}",
        CardTier.FieldmarkPerformers => "Fieldmark Performers",
        _ => tier.ToString(),
    };

    /// <summary>Blanks and case don't count; whatever names no tier is invalid.</summary>
    public static CardTier FromAPI(string? str) =>
        Enum.TryParse<CardTier>(str.RemoveWhitespace(), ignoreCase: true, out var tier) && Enum.IsDefined(tier) ? tier : CardTier.Invalid;
}

/*
 * Translates the filter's enums into those of cards and market requests, and into texts for the
 * player. The filter numbers tiers, waves, skills and positions one lower than the cards do, so
 * every conversion between the two shifts by one. Both sides must therefore keep the same
 * sequence: a value inserted in only one would shift all that follow it.
 */
using Fieldmark.Client.Core.Tables;
using static Games.Corvane.TesselMobilePresentation.Trading.V1.SearchSellOrdersRequest.Types;

namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>Says in the words of cards, matches, the market and the player what a filter means.</summary>
public static class CardFilterParameterExtensions
{
    /// <summary>None for cards without a tier.</summary>
    public static CardTier? ToFilterCardTier(this PlayerState.CardTier tier) =>
        tier == PlayerState.CardTier.Invalid ? null : (CardTier)(tier - 1);

    /// <summary>
    /// The check comes before the shift, so a number outside the filter's enum gives Invalid: Tier2
    /// (1) becomes 2, but 12 is no tier.
    /// </summary>
    public static PlayerState.CardTier ToCardDataCardTier(this CardTier tier) =>
        Enum.IsDefined(tier) ? (PlayerState.CardTier)tier + 1 : PlayerState.CardTier.Invalid;

    /// <summary>None for waves that no filter offers.</summary>
    public static CardWave? ToFilterCardWave(this PlayerState.CardWave wave) =>
        wave is >= PlayerState.CardWave.Wave1 and <= PlayerState.CardWave.Wave4 ? (CardWave)(wave - 1) : null;

    public static PlayerState.SkillType ToMatchStateSkillType(this SkillType skill) =>
        Enum.IsDefined(skill) ? (PlayerState.SkillType)skill + 1 : PlayerState.SkillType.Invalid;

    public static PlayerState.PlayerPosition ToMatchStatePosition(this PlayerPosition position) =>
        Enum.IsDefined(position) ? (PlayerState.PlayerPosition)position + 1 : PlayerState.PlayerPosition.Invalid;

    /// <summary>How cards name a print run; empty for anything else.</summary>
    public static string ToParallelCode(this Parallels parallels) => Run(parallels, '#');

    /// <summary>How the player reads a print run.</summary>
    public static string ToParallelName(this Parallels parallels) => Run(parallels, '/');

    /// <summary>
    /// Only price and remaining time have a counterpart in the request; other orders, such as Name,
    /// go out as unspecified.
    /// </summary>
    public static SortByField ToSortByField(this SortType sortType) => sortType switch
    {
        SortType.Price => SortByField.SortByPrice,
        SortType.TimeRemaining => SortByField.SortByTimeLeft,
        _ => SortByField.SortByUnspecified,
    };

    public static SortOrder ToSortOrder(this SortDirection direction) => direction switch
    {
        SortDirection.Ascending => SortOrder.Ascending,
        SortDirection.Descending => SortOrder.Descending,
        _ => SortOrder.Unspecified,
    };

    /// <summary>
    /// For waves and tiers the compiler prefers the overloads below, which also pass a number.
    /// </summary>
    public static LocTextData GetName<T>(this T value, BaseMapping<T, LocalizedString> mapping) where T : struct, Enum =>
        mapping.GetDataForId(value);

    /// <summary>
    /// The text's argument counts from one: Wave1 (0) passes 1.
    /// </summary>
    public static LocTextData GetName(this CardWave wave, BaseMapping<CardWave, LocalizedString> mapping) =>
        new(mapping.GetDataForId(wave), (int)wave + 1);

    public static LocTextData GetName(this CardTier tier, BaseMapping<CardTier, LocalizedString> mapping) =>
        new(mapping.GetDataForId(tier), (int)tier + 1);

    public static LocTextData GetName(
        this PlayerPosition position, BaseMapping<PlayerState.PlayerPosition, LocalizedString> mapping) =>
        mapping.GetDataForId(position.ToMatchStatePosition());

    /// <summary>
    /// Yes and No lie below V199 and give an empty text. The digits come from the member's own
    /// name, V25 giving "#25" or "/25", so renaming a member changes the codes that cards are
    /// compared with.
    /// </summary>
    static string Run(Parallels parallels, char sign) =>
        parallels >= Parallels.V199 && Enum.IsDefined(parallels) ? $"{sign}{parallels.ToString()[1..]}" : "";
}

/*
 * Builds the tables that pair the values of the card filters with the localisation keys of their
 * names. Each table is made once, when the class is initialised, and is then shared by its
 * readers. Tiers are the exception in how they are read: they have two tables, and TierNamesOf
 * picks one by season. In the other tables a value has the same name in every season.
 */
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Inventory;
using Position = Fieldmark.Client.PlayerState.PlayerPosition;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>What the values of a filter are called.</summary>
public static class FilterNames
{
    /// <summary>From this season on, what were the performers are limited drops.</summary>
    const int FirstSeasonOfLimitedDrops = 2;

    /// <summary>
    /// Both come from TierNames and differ only in the text for CardTier.FieldmarkPerformers.
    /// Season 1 gives "filters.tiers.performer", season 2 and later "filters.tiers.limitedDrop". A
    /// null season compares as false with &gt;=, so it gets the first table.
    /// </summary>
    static readonly BaseMapping<CardTier, LocalizedString>
        CardTierToLocalizedStringMapping = TierNames(performers: "filters.tiers.performer"),
        CardTierNewSeasonToLocalizedStringMapping = TierNames(performers: "filters.tiers.limitedDrop");

    /// <summary>What the tiers are called in the season of this number.</summary>
    public static BaseMapping<CardTier, LocalizedString> TierNamesOf(int? season) =>
        season >= FirstSeasonOfLimitedDrops ? CardTierNewSeasonToLocalizedStringMapping : CardTierToLocalizedStringMapping;

    /// <summary>With the number of the wave.</summary>
    public static BaseMapping<CardWave, LocalizedString> CardWaveToLocalizedStringMapping { get; } =
        new(CardWave.Wave1, "filters.waves.wave");

    /// <summary>
    /// Strength is passed twice: on its own with an empty default text, and again as a pair with
    /// its real name. The name comes from the pair, so the pair must stay.
    /// </summary>
    public static BaseMapping<SkillType, LocalizedString> SkillTypeToLocalizedStringMapping { get; } = new(SkillType.Strength, default,
        new(SkillType.Strength, "filters.skills.strength"),
        new(SkillType.Speed, "filters.skills.speed"),
        new(SkillType.Control, "filters.skills.control"),
        new(SkillType.Accuracy, "filters.skills.accuracy"),
        new(SkillType.Leadership, "filters.skills.leadership"));

    /// <summary>
    /// Position.Invalid is passed only with the default text and has no pair, so no key names it
    /// here.
    /// </summary>
    public static BaseMapping<Position, LocalizedString> PlayerPositionToLocalizedStringMapping { get; } = new(Position.Invalid, default,
        new(Position.Goalkeeper, "filters.positions.goalkeeper"),
        new(Position.Defender, "filters.positions.defender"),
        new(Position.Midfielder, "filters.positions.midfielder"),
        new(Position.Forward, "filters.positions.forward"));

    public static BaseMapping<OfferState, LocalizedString> OfferStateToLocalizedStringMapping { get; } = new(OfferState.Offers, default,
        new(OfferState.Offers, "filters.offers.offers"),
        new(OfferState.NoOffers, "filters.offers.noOffers"),
        new(OfferState.Winning, "filters.offers.winning"),
        new(OfferState.NotWinning, "filters.offers.notWinning"));

    /// <summary>
    /// The value passed first need not be that of the first pair: here it is InstantBuy, while
    /// Auction leads the pairs.
    /// </summary>
    public static BaseMapping<BuyType, LocalizedString> BuyTypeToLocalizedStringMapping { get; } = new(BuyType.InstantBuy, default,
        new(BuyType.Auction, "filters.buying.auction"),
        new(BuyType.InstantBuy, "filters.buying.instantBuy"));

    /// <summary>
    /// The pairs are taken from CardOrder.All, so an order added there gets its name here without
    /// an edit. They are read once, when this class is initialised.
    /// </summary>
    public static BaseMapping<SortType, LocalizedString> SortTypeToLocalizedStringMapping { get; } = new(SortType.CardNumber, default,
        [.. CardOrder.All.Select(order => new BaseIdDataPair<SortType, LocalizedString>(order.Type, order.Name))]);

    public static BaseMapping<SortDirection, LocalizedString> SortDirectionToLocalizedStringMapping { get; } = new(
        SortDirection.Ascending, default,
        new(SortDirection.Ascending, "filters.sorting.ascending"),
        new(SortDirection.Descending, "filters.sorting.descending"));

    /// <summary>With the number of the tier.</summary>
    static BaseMapping<CardTier, LocalizedString> TierNames(LocalizedString performers) => new(CardTier.Tier2, "filters.tiers.tier",
        new(CardTier.Base, "filters.tiers.base"),
        new(CardTier.Collector, "filters.tiers.collector"),
        new(CardTier.FieldmarkPerformers, performers),
        new(CardTier.Exclusive, "filters.tiers.exclusive"));
}

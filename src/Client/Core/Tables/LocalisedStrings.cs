/*
 * Gathers text keys in static fields, each converted implicitly from a string to a
 * LocalizedString, with nested classes grouping those for filtering and sorting.
 */
namespace Fieldmark.Client.Core.Tables;

/// <summary>Texts that several areas share.</summary>
public static class LocalisedStrings
{
    public static readonly LocalizedString ReconnectingLoadingText = "reconnecting.title";

    /// <summary>With the deck's number.</summary>
    public static readonly LocalizedString DeckNameText = "decks.name";
    /// <summary>
    /// Takes no deck number, unlike the text above.
    /// </summary>
    public static readonly LocalizedString DefaultDeckNameText = "decks.unnamed";
    public static readonly LocalizedString SelectDeliveryCountryText = "printing.deliveryCountry";
    public static readonly LocalizedString SelectBillingCountryText = "printing.billingCountry";

    /// <summary>Headings and options of the filters.</summary>
    public static class FilteringStrings
    {
        /// <summary>
        /// One declaration covers the whole list, so a new entry goes before the semicolon. YesText
        /// and NoText take their keys from "common", not from "filters", so changing those texts
        /// can reach beyond the filters.
        /// </summary>
        public static readonly LocalizedString
            RarityText = "filters.rarity", PrintingText = "filters.printing", OwnedText = "filters.owned", BoostedText = "filters.boosted",
            ParallelsText = "filters.parallels", SkillText = "filters.skill", OfferTypeText = "filters.offerType",
            PositionText = "filters.position", UsedInDeckText = "filters.usedInDeck", SeriesText = "filters.series",
            BuyTypeText = "filters.buyType", PrintReadyText = "filters.printReady", DigitalOnlyText = "filters.digitalOnly",
            AllText = "filters.all", YesText = "common.yes", NoText = "common.no";
    }

    /// <summary>Headings of the sorting.</summary>
    public static class SortingStrings
    {
        /// <summary>
        /// These keys lie under "filters" too, although the class is a separate one.
        /// </summary>
        public static readonly LocalizedString SortOnText = "filters.sortOn", SortDirectionText = "filters.sortDirection";
    }
}

/*
 * Decides whether a card fits a filter, going by the card's own data alone. CardDataMatchesFilter
 * first compares the plain fields, and only a card that passes them all is searched for the terms.
 * Terms and card texts both lose their blanks before they meet, so the two preparations must stay
 * in step.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.PlayerState.Seasons;

namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>Tests cards against a filter.</summary>
public static class CardFilterParametersUtils
{
    /// <summary>A card's texts as searches read them: without blanks and markup, in capitals.</summary>
    sealed record SearchTexts(string Number, string FullName, string ReversedName, string Club, string[] Abilities)
    {
        /// <summary>
        /// Runs when a card is first searched; missing texts become empty, so Has needs no null
        /// checks.
        /// </summary>
        public static SearchTexts Of(CardData card)
        {
            // Joined both ways round, so that a player may begin with either name: Ann Lee is
            // found by "ann lee" and by "lee ann".
            var first = card.FirstName.RemoveWhitespace() ?? "";
            var second = card.SecondName.RemoveWhitespace() ?? "";
            return new(
                (card.Number ?? "").ToUpperInvariant(),
                (first + second).NormalizeSpaceCombiningDiacritics(),
                (second + first).NormalizeSpaceCombiningDiacritics(),
                (card.Club.RemoveWhitespace() ?? "").ToUpperInvariant(),
                [.. card.Abilities.Select(ability => Plain(ability.Title) + Plain(ability.Description))]);

            // Blanks go first: a tag may have some inside.
            static string Plain(string? text) => (text.RemoveWhitespace().RemoveRichText() ?? "").ToUpperInvariant();
        }

        /// <summary>
        /// Number and names must begin with the term, while club and abilities may have it
        /// anywhere: "1" finds number 12 but not 21. The ordinal comparisons rely on terms in
        /// capitals. An empty term fits every card, so the comma at the end of "lee," does no harm.
        /// </summary>
        public bool Has(string term) =>
            Number.StartsWith(term, StringComparison.Ordinal)
            || FullName.StartsWithIgnoreDiacritics(term, CompareOptions.IgnoreCase)
            || ReversedName.StartsWithIgnoreDiacritics(term, CompareOptions.IgnoreCase)
            || Club.Contains(term, StringComparison.Ordinal)
            || Abilities.Any(ability => ability.Contains(term, StringComparison.Ordinal));
    }

    /// <summary>Cards never change, so their texts are made once for each.</summary>
    static readonly ConditionalWeakTable<CardData, SearchTexts> Texts = [];

    /// <summary>What the filter searches for; null when it doesn't.</summary>
    public static string[]? GetSearchTerms(CardFilterParameters filterParameters) => string.IsNullOrWhiteSpace(filterParameters.SearchTerm)
        ? null
        : filterParameters.SearchTerm.RemoveWhitespace().ToUpperInvariant().Split(',');

    /// <summary>
    /// A variant's own filter code goes before its plain code, which counts only when the former is
    /// null or empty.
    /// </summary>
    public static bool CardDataVariantMatchesFilter(Variant? cardVariant, string filterCode) =>
        cardVariant != null && filterCode == (string.IsNullOrEmpty(cardVariant.FilterCode) ? cardVariant.Code : cardVariant.FilterCode);

    /// <summary>Whether the card itself fits; what the player has of it is for the caller to look at.</summary>
    /// <param name="searchTerms">Those of the filter, for callers that test many cards.</param>
    public static bool CardDataMatchesFilter(CardData cardData, in CardFilterParameters filterParameters, string[]? searchTerms = null)
    {
        // An unset criterion is null and lets the card pass, but a card without a valid season
        // fails even an empty filter. A card without a tier or an offered wave becomes null here,
        // so it fails when one is asked for, yet HideRarities never hides it. Boosted set to false
        // asks for cards without boosts.
        if (cardData.Season == SeasonsService.InvalidSeason
            || (filterParameters.Season is { } season && cardData.Season != season)
            || (filterParameters.Rarity is { } rarity && cardData.Tier.ToFilterCardTier() != rarity)
            || (filterParameters.Wave is { } wave && cardData.Wave.ToFilterCardWave() != wave)
            || (filterParameters.HideRarities is { } hidden && cardData.Tier.ToFilterCardTier() is { } tier && hidden.Contains(tier))
            || (filterParameters.Boosted is { } boosted && cardData.Boosts.Length > 0 != boosted)
            || (filterParameters.Parallels is { } parallels && !MatchesParallels(cardData.Variant, parallels))
            || (filterParameters.Skill is { } skill && !cardData.SkillTypes.Contains(skill.ToMatchStateSkillType()))
            || (filterParameters.Position is { } position && cardData.Position != position.ToMatchStatePosition()))
            return false;

        // Terms handed in replace the filter's own, so they must be made from the same filter.
        searchTerms ??= GetSearchTerms(filterParameters);
        // Leaving here spares making the texts of cards that nobody searches.
        if (searchTerms is not { Length: > 0 })
            return true;
        // The table finds cards by reference and doesn't keep them alive. Every term must be
        // found, though each may be in a different text.
        var texts = Texts.GetValue(cardData, SearchTexts.Of);
        return Array.TrueForAll(searchTerms, texts.Has);
    }

    /// <summary>
    /// Cards without a variant, or with one of another type, fit only No. For a print run the code
    /// decides: V25 asks for "#25".
    /// </summary>
    static bool MatchesParallels(Variant? variant, Parallels parallels) => variant?.Type is "parallel" or "exclusive"
        ? parallels switch
        {
            Parallels.No => false,
            Parallels.Yes => true,
            _ => CardDataVariantMatchesFilter(variant, parallels.ToParallelCode()),
        }
        : parallels == Parallels.No;
}

/*
 * Maps each listed kind of match to its text through a BaseMapping.
 */
namespace Fieldmark.Client.Core.Tables;

/// <summary>What the kinds of matches are called.</summary>
public static class MatchTypeNames
{
    /// <summary>
    /// Invalid has no row, so its lookup gives "matchTypes.match", but GetIndexForId gives 0, the
    /// Academy row.
    /// </summary>
    public static BaseMapping<MatchType, LocalizedString> MatchTypeToLocalizedStringMapping { get; } = new(
        MatchType.Invalid, "matchTypes.match",
        new(MatchType.Academy, "matchTypes.academy"),
        new(MatchType.Training, "matchTypes.training"),
        new(MatchType.Friendly, "matchTypes.friendly"),
        new(MatchType.Competitive, "matchTypes.competitive"));
}

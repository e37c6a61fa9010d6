/*
 * Maps academy match ids to their texts through a BaseMapping.
 */
namespace Fieldmark.Client.Core.Tables;

/// <summary>What the matches of the academy teach.</summary>
public static class AcademyMatchNames
{
    /// <summary>
    /// "third-match" gives "academyMatches.third"; an id without a row gives "matchTypes.academy",
    /// while GetIndexForId gives 0.
    /// </summary>
    public static BaseMapping<string, LocalizedString> IdToLocalizedStringMapping { get; } = new("", "matchTypes.academy",
        new("first-match", "academyMatches.first"),
        new("second-match", "academyMatches.second"),
        new("third-match", "academyMatches.third"),
        new("fourth-match", "academyMatches.fourth"),
        new("fifth-match", "academyMatches.fifth"),
        new("sixth-match", "academyMatches.sixth"));
}

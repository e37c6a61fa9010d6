using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Data;

/// <summary>Brings together what two games have made of one record. Where both have changed the same value, one's own counts.</summary>
static class ThreeWayMerge
{
    /// <param name="before">The record from which this game went out.</param>
    /// <param name="own">What it has made of that; null for nothing, as in the others.</param>
    /// <param name="others">What another one has made of it.</param>
    public static JToken? Merge(JToken? before, JToken? own, JToken? others) => (own, others) switch
    {
        _ when JToken.DeepEquals(own, before) => others,
        (JObject mine, JObject theirs) => Merge(before as JObject ?? [], mine, theirs),
        (JArray mine, JArray theirs) => Merge(before as JArray ?? [], mine, theirs),
        _ => own,
    };

    static JObject Merge(JObject before, JObject own, JObject others)
    {
        var merged = new JObject();
        foreach (var name in own.Properties().Concat(others.Properties()).Select(member => member.Name).Distinct())
            if (Merge(before[name], own[name], others[name]) is { } value)
                merged[name] = value;
        return merged;
    }

    static JArray Merge(JArray before, JArray own, JArray others)
    {
        var removed = before.Except(others, JToken.EqualityComparer).ToHashSet(JToken.EqualityComparer);
        var added = others.Except(before, JToken.EqualityComparer).Except(own, JToken.EqualityComparer);
        return [.. own.Where(item => !removed.Contains(item)), .. added];
    }
}

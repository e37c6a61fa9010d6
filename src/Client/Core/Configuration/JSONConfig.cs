using System.Reactive.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>Reads and merges the layers of the configuration.</summary>
public static class JSONConfig
{
    static readonly JsonSerializer Serialiser = JsonSerializer.Create();

    static readonly JsonMergeSettings Deeply = new()
    {
        MergeArrayHandling = MergeArrayHandling.Merge,
        MergeNullValueHandling = MergeNullValueHandling.Ignore,
        PropertyNameComparison = StringComparison.Ordinal,
    };

    /// <summary>
    /// Lays one document over another without changing either: objects member by member, arrays element by element, and a null
    /// never replaces a value. Documents of different kinds don't merge: the upper one wins.
    /// </summary>
    public static JToken? Merge(JToken? baseToken, JToken? overrideToken)
    {
        if (baseToken is not JContainer || baseToken.Type != overrideToken?.Type)
            return overrideToken;
        var merged = (JContainer)baseToken.DeepClone();
        merged.Merge(overrideToken, Deeply);
        return merged;
    }

    /// <summary>What lies at this path of each document; null where there is nothing.</summary>
    public static IObservable<JToken?> SubPath(IObservable<JToken?> source, string path) =>
        source.Select(document => JSONPointer.Get(document, path));

    /// <summary>The same as records of this type.</summary>
    public static IObservable<object?> SubPath(IObservable<JToken?> source, string path, Type objectType) =>
        SubPath(source, path).Select(value => value?.ToObject(objectType, Serialiser));

    /// <summary>Parses a document; texts that look like dates stay texts.</summary>
    public static JToken Parse(string json)
    {
        using var reader = new JsonTextReader(new StringReader(json)) { DateParseHandling = DateParseHandling.None };
        var document = JToken.ReadFrom(reader);
        if (reader.Read())
            throw new JsonReaderException("There is more than one document.");
        return document;
    }
}

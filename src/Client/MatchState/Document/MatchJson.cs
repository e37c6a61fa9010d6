using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>
/// Reads the match document and its payloads. A member that is missing or null keeps its default, so a record never lacks a part
/// that others count on.
/// </summary>
public static class MatchJson
{
    public static JsonSerializer Serialiser { get; } = JsonSerializer.Create(new()
    {
        ContractResolver = new DefaultContractResolver { NamingStrategy = new CamelCaseNamingStrategy() },
        NullValueHandling = NullValueHandling.Ignore,
        ObjectCreationHandling = ObjectCreationHandling.Replace,
    });

    /// <summary>The payload as the record that its type asks for; null when there is none.</summary>
    public static T? Read<T>(JObject? payload) where T : class => payload?.ToObject<T>(Serialiser);
}

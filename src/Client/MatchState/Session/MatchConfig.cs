using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>What the configuration says about matches, at "/match".</summary>
public sealed record MatchConfig
{
    /// <summary>For how many seconds after the last state that was seen a match is worth coming back to.</summary>
    [JsonProperty("reconnectTimeout")]
    public float ReconnectTimeout { get; init; }

    /// <summary>For how many of the last seconds of a turn the clock presses.</summary>
    [JsonProperty("alertTimeSeconds")]
    public int AlertTimeSeconds { get; init; }
}

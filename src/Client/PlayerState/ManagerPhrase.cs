using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

/// <summary>One thing that the manager says.</summary>
/// <param name="ImageVariant">Which picture of the manager is shown; 0 for none.</param>
/// <param name="LocalisedText">By language.</param>
/// <param name="HighlightObject">What on the screen is meant; empty for nothing.</param>
public sealed record ManagerPhrase(
    [property: JsonProperty("image")] int ImageVariant,
    [property: JsonProperty("text")] Dictionary<string, string>? LocalisedText,
    [property: JsonProperty("highlight_object")] string? HighlightObject,
    [property: JsonProperty("position")] ManagerPosition Position);

/// <summary>Where the manager stands.</summary>
public enum ManagerPosition
{
    Left = 0,
    Right = 1,
    Hidden = 2,
}

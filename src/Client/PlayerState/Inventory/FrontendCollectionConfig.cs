using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>How the collection is shown, wherever it is.</summary>
/// <param name="ShowScore">Whether players see the score of their collection.</param>
public readonly record struct FrontendCollectionConfig([property: JsonProperty("showScore")] bool ShowScore)
{
    public const string Path = "/frontend/collection";
}

using Newtonsoft.Json;

namespace Fieldmark.Game.App.Configuration;

/// <summary>What stands at the root of the configuration.</summary>
public record struct GlobalConfiguration([property: JsonProperty("debug")] bool IsDebugEnabled);

using Newtonsoft.Json;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>What stands at the root of the configuration.</summary>
public record struct GlobalConfiguration([property: JsonProperty("debug")] bool IsDebugEnabled);

using System.Collections.Immutable;
using System.Text.Json.Serialization;

namespace Fieldmark.Backend.Players;

/// <summary>How players are written down. Generated code spares the first start the time of looking at every type.</summary>
[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault)]
[JsonSerializable(typeof(PlayerState))]
[JsonSerializable(typeof(ImmutableList<OwnedCard>))]
sealed partial class PlayerJson : JsonSerializerContext;

using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Fieldmark.Client.Core.Data;

/// <summary>Reads a member of an enumeration by its name or number, and whatever it can't read as the given one.</summary>
public sealed class DefaultingStringEnumConverter(object defaultVal) : StringEnumConverter
{
    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        try
        {
            return base.ReadJson(reader, objectType, existingValue, serializer);
        }
        catch (JsonException)
        {
            // A value of another kind may be a whole object; the reader has to come out behind it.
            reader.Skip();
            return defaultVal;
        }
    }
}

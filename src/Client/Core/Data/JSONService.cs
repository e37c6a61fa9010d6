/*
 * Turns records into UTF-8 bytes and back through one serialiser that keeps the library's default
 * settings.
 */
using Newtonsoft.Json;

namespace Fieldmark.Client.Core.Data;

/// <summary>Converts between records and compact JSON, nulls included.</summary>
public sealed class JSONService : IJSONService
{
    readonly JsonSerializer _serialiser = JsonSerializer.Create();

    public object? Deserialise(Type type, byte[] json)
    {
        using var reader = new JsonTextReader(new StreamReader(new MemoryStream(json)));
        return _serialiser.Deserialize(reader, type);
    }

    public byte[] Serialise(object? source)
    {
        var buffer = new MemoryStream();
        // Disposing the writer flushes its last text into the buffer, which ToArray can still read
        // once closed.
        using (var writer = new StreamWriter(buffer))
            _serialiser.Serialize(writer, source);
        return buffer.ToArray();
    }
}

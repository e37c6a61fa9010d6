using Newtonsoft.Json.Linq;
using Sent = Google.Protobuf.WellKnownTypes.Value;
using Wire = Games.Corvane.Stonegate.V2.Delta;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>One change of a JSON document.</summary>
public readonly record struct Delta
{
    public DeltaType DeltaType { get; init; }

    /// <summary>The way from the root: texts are members of objects, numbers are elements of arrays.</summary>
    public JToken[] Path { get; init; }

    /// <summary>For <see cref="DeltaType.Replace"/>.</summary>
    public JToken? Value { get; init; }

    /// <summary>For <see cref="DeltaType.Object"/>.</summary>
    public IReadOnlyDictionary<string, JToken> ToSet { get; init; }

    /// <summary>For <see cref="DeltaType.Object"/>; comes before <see cref="ToSet"/>.</summary>
    public IReadOnlyList<string> ToDelete { get; init; }

    /// <summary>For <see cref="DeltaType.Array"/>.</summary>
    public IReadOnlyList<ArrayDelta> ToInsert { get; init; }

    /// <summary>
    /// For <see cref="DeltaType.Array"/>; comes before <see cref="ToInsert"/>. Each index counts in what the earlier ones left.
    /// </summary>
    public IReadOnlyList<int> ToRemove { get; init; }

    public static Delta From(Wire delta)
    {
        var path = new JToken[delta.Path.Count];
        for (var i = 0; i < path.Length; i++)
            path[i] = ToJson(delta.Path[i]);
        return delta.TypeCase switch
        {
            Wire.TypeOneofCase.Object => new()
            {
                DeltaType = DeltaType.Object,
                Path = path,
                ToDelete = delta.Object.Delete,
                ToSet = delta.Object.Set.ToDictionary(static member => member.Key, static member => ToJson(member.Value)),
            },
            Wire.TypeOneofCase.Array => new()
            {
                DeltaType = DeltaType.Array,
                Path = path,
                ToRemove = delta.Array.Remove,
                ToInsert = [.. delta.Array.Insert.Select(static insert => new ArrayDelta(insert.At, ToJson(insert.Value)))],
            },
            Wire.TypeOneofCase.Replace => new() { DeltaType = DeltaType.Replace, Path = path, Value = ToJson(delta.Replace) },
            _ => new() { DeltaType = DeltaType.Replace, Path = path },
        };
    }

    /// <summary>All numbers travel as doubles; whole ones become integers again, so that they can be read as such.</summary>
    static JToken ToJson(Sent? value)
    {
        switch (value?.KindCase)
        {
            case null or Sent.KindOneofCase.None or Sent.KindOneofCase.NullValue:
                return JValue.CreateNull();
            case Sent.KindOneofCase.NumberValue:
                var number = value.NumberValue;
                return number == (long)number ? new JValue((long)number) : new JValue(number);
            case Sent.KindOneofCase.StringValue:
                return new JValue(value.StringValue);
            case Sent.KindOneofCase.BoolValue:
                return new JValue(value.BoolValue);
            case Sent.KindOneofCase.StructValue:
                var record = new JObject();
                foreach (var (name, member) in value.StructValue.Fields)
                    record.Add(name, ToJson(member));
                return record;
            case Sent.KindOneofCase.ListValue:
                var list = new JArray();
                foreach (var element in value.ListValue.Values)
                    list.Add(ToJson(element));
                return list;
            default:
                throw new InvalidDataException("invalid type");
        }
    }
}

/// <summary>An element to insert into an array.</summary>
public readonly record struct ArrayDelta(int InsertAt, JToken Value);

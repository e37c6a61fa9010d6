using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Match;

/// <summary>
/// An object of the match document. It never changes, so that documents share what stayed the same and comparing them is cheap.
/// Values are null, bool, double, string, <see cref="DocumentObject"/>, or an array of them.
/// </summary>
public sealed class DocumentObject
{
    static readonly object[] SmallNumbers = Enumerable.Range(-16, 256).Select(number => (object)(double)number).ToArray();
    static readonly object True = true;
    static readonly object False = false;

    readonly string[] names;
    readonly object?[] values;

    public DocumentObject(string[] names, params object?[] values)
    {
        if (names.Length != values.Length)
            throw new ArgumentException("Every member needs a name and a value.");
        this.names = names;
        this.values = values;
    }

    public int Count => names.Length;

    public (string Name, object? Value) this[int index] => (names[index], values[index]);

    public object? this[string name] => Find(name, 0) is >= 0 and var index ? values[index] : null;

    public static object Number(long number) => number is >= -16 and < 240 ? SmallNumbers[number + 16] : (double)number;

    public static object Bool(bool value) => value ? True : False;

    public static object?[] Numbers(IReadOnlyList<int> numbers)
    {
        var values = new object?[numbers.Count];
        for (var i = 0; i < values.Length; i++)
            values[i] = Number(numbers[i]);
        return values;
    }

    /// <summary>The place of a member, or -1. Documents of one kind have their members in nearly the same places, so the search begins there.</summary>
    public int Find(string name, int guess)
    {
        if (guess < names.Length && ReferenceEquals(names[guess], name))
            return guess;
        return Array.IndexOf(names, name);
    }

    /// <summary>The same object with one member replaced, or added at the end.</summary>
    public DocumentObject With(string name, object? value)
    {
        var index = Array.IndexOf(names, name);
        if (index < 0)
            return new([.. names, name], [.. values, value]);
        object?[] changed = [.. values];
        changed[index] = value;
        return new(names, changed);
    }

    public DocumentObject Without(string name)
    {
        var index = Array.IndexOf(names, name);
        return index < 0 ? this : new([.. names[..index], .. names[(index + 1)..]], [.. values[..index], .. values[(index + 1)..]]);
    }

    /// <summary>Whether two values say the same; the order of an object's members says nothing.</summary>
    public static bool AreEqual(object? one, object? other)
    {
        if (ReferenceEquals(one, other))
            return true;
        switch (one, other)
        {
            case (DocumentObject a, DocumentObject b):
                if (a.Count != b.Count)
                    return false;
                for (var i = 0; i < a.Count; i++)
                    if (b.Find(a.names[i], i) is var index && (index < 0 || !AreEqual(a.values[i], b.values[index])))
                        return false;
                return true;
            case (object?[] a, object?[] b):
                if (a.Length != b.Length)
                    return false;
                for (var i = 0; i < a.Length; i++)
                    if (!AreEqual(a[i], b[i]))
                        return false;
                return true;
            default:
                return Equals(one, other);
        }
    }

    public static Value ToValue(object? value)
    {
        switch (value)
        {
            case null:
                return Value.ForNull();
            case bool truth:
                return Value.ForBool(truth);
            case double number:
                return Value.ForNumber(number);
            case string text:
                return Value.ForString(text);
            case object?[] list:
                var elements = new ListValue();
                foreach (var element in list)
                    elements.Values.Add(ToValue(element));
                return new Value { ListValue = elements };
            case DocumentObject record:
                var members = new Struct();
                for (var i = 0; i < record.Count; i++)
                    members.Fields.Add(record.names[i], ToValue(record.values[i]));
                return Value.ForStruct(members);
            default:
                throw new ArgumentException($"A document holds no {value.GetType().Name}.");
        }
    }

    public static object? FromValue(Value value) => value.KindCase switch
    {
        Value.KindOneofCase.BoolValue => Bool(value.BoolValue),
        Value.KindOneofCase.NumberValue => value.NumberValue,
        Value.KindOneofCase.StringValue => value.StringValue,
        Value.KindOneofCase.ListValue => value.ListValue.Values.Select(FromValue).ToArray(),
        Value.KindOneofCase.StructValue => new DocumentObject(
            [.. value.StructValue.Fields.Keys.Select(string.Intern)], [.. value.StructValue.Fields.Values.Select(FromValue)]),
        _ => null,
    };
}

using Google.Protobuf.Collections;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Match;

/// <summary>
/// An object of the match document. It never changes, so that documents share what stayed the same and comparing them is cheap.
/// Values are null, bool, double, string, <see cref="DocumentObject"/>, or an array of them.
/// </summary>
public sealed class DocumentObject
{
    static readonly object[] SmallNumbers = Enumerable.Range(-16, 256).Select(number => (object)(double)number).ToArray();
    static readonly Value[] SmallValues = Array.ConvertAll(SmallNumbers, number => Value.ForNumber((double)number));
    static readonly object True = true;
    static readonly object False = false;
    static readonly Value TrueValue = Value.ForBool(true);
    static readonly Value FalseValue = Value.ForBool(false);

    readonly (string Name, object? Value)[] _members;
    Value? _written;

    public DocumentObject(params (string Name, object? Value)[] members) => _members = members;

    public int Count => _members.Length;

    public (string Name, object? Value) this[int index] => _members[index];

    public object? this[string name] => Find(name, 0) is >= 0 and var index ? _members[index].Value : null;

    public static object Number(long number) => number is >= -16 and < 240 ? SmallNumbers[number + 16] : (double)number;

    public static object Bool(bool value) => value ? True : False;

    public static object?[] Numbers(IReadOnlyList<int> numbers)
    {
        var values = new object?[numbers.Count];
        for (var i = 0; i < values.Length; i++)
            values[i] = Number(numbers[i]);
        return values;
    }

    /// <summary>
    /// The place of a member, or -1. Documents of one kind have their members in nearly the same places, so the search begins there.
    /// </summary>
    public int Find(string name, int guess)
    {
        if (guess < _members.Length && ReferenceEquals(_members[guess].Name, name))
            return guess;
        for (var i = 0; i < _members.Length; i++)
            if (_members[i].Name == name)
                return i;
        return -1;
    }

    /// <summary>The same object with another value at one place. Only what is among the copies, and so still nobody's, is changed.</summary>
    public DocumentObject With(int index, object? value, List<DocumentObject> copies)
    {
        var copy = this;
        if (!copies.Contains(this))
            copies.Add(copy = new([.. _members]));
        copy._members[index].Value = value;
        return copy;
    }

    /// <summary>The same object without some members, and with others set.</summary>
    public DocumentObject Changed(MapField<string, Value> set, RepeatedField<string> delete)
    {
        var members = new List<(string, object?)>(_members.Length + set.Count);
        foreach (var member in _members)
            if (!set.ContainsKey(member.Name) && !delete.Contains(member.Name))
                members.Add(member);
        foreach (var (name, value) in set)
            members.Add((string.Intern(name), FromValue(value)));
        return new([.. members]);
    }

    /// <summary>For an object that countless documents hold: it is written once and for all.</summary>
    public DocumentObject Shared()
    {
        _written = ToValue(this);
        return this;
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
                {
                    var (name, value) = a[i];
                    if (b.Find(name, i) is var index && (index < 0 || !AreEqual(value, b[index].Value)))
                        return false;
                }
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

    /// <summary>The value as it is sent. Nobody may change it: parts that occur often are the same in all messages.</summary>
    public static Value ToValue(object? value)
    {
        switch (value)
        {
            case null:
                return Value.ForNull();
            case bool truth:
                return truth ? TrueValue : FalseValue;
            case double number:
                return number is >= -16 and < 240 && number == (int)number ? SmallValues[(int)number + 16] : Value.ForNumber(number);
            case string text:
                return Value.ForString(text);
            case object?[] list:
                var elements = new ListValue();
                foreach (var element in list)
                    elements.Values.Add(ToValue(element));
                return new Value { ListValue = elements };
            case DocumentObject { _written: { } written }:
                return written;
            case DocumentObject record:
                var members = new Struct();
                foreach (var (name, member) in record._members)
                    members.Fields.Add(name, ToValue(member));
                return Value.ForStruct(members);
            default:
                throw new ArgumentException($"A document holds no {value.GetType().Name}.");
        }
    }

    public static object? FromValue(Value value)
    {
        switch (value.KindCase)
        {
            case Value.KindOneofCase.BoolValue:
                return Bool(value.BoolValue);
            case Value.KindOneofCase.NumberValue:
                return value.NumberValue is >= -16 and < 240 and var small && small == (int)small ? Number((int)small) : value.NumberValue;
            case Value.KindOneofCase.StringValue:
                return value.StringValue;
            case Value.KindOneofCase.ListValue:
                var elements = new object?[value.ListValue.Values.Count];
                for (var i = 0; i < elements.Length; i++)
                    elements[i] = FromValue(value.ListValue.Values[i]);
                return elements;
            case Value.KindOneofCase.StructValue:
                var fields = value.StructValue.Fields;
                var (members, next) = (new (string, object?)[fields.Count], 0);
                foreach (var (name, member) in fields)
                    members[next++] = (string.Intern(name), FromValue(member));
                return new DocumentObject(members);
            default:
                return null;
        }
    }
}

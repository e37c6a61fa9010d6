namespace Fieldmark.Engine.Localisation;

/// <summary>A text with the values for its placeholders. Equal values make equal texts, whatever array they come in.</summary>
public readonly struct LocTextData(LocalizedString? locString, params object?[]? arguments) : IEquatable<LocTextData>
{
    public LocalizedString? LocString { get; } = locString;

    public object?[] Arguments { get; } = arguments ?? [];

    public bool Equals(LocTextData other) =>
        LocString == other.LocString && (Arguments ?? []).AsSpan().SequenceEqual(other.Arguments ?? []);

    public override bool Equals(object? obj) => obj is LocTextData other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(LocString, Arguments?.Length);

    public static implicit operator LocTextData(LocalizedString text) => new(text);

    public static implicit operator LocTextData(string key) => new(new LocalizedString(key));
}

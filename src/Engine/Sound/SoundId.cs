using System.Text;

namespace Fieldmark.Engine.Sound;

/// <summary>Names an event, a parameter, a state or a bus of the sound set: the 32-bit FNV-1 hash of its name in lower case.</summary>
public readonly struct SoundId(uint value) : IEquatable<SoundId>
{
    readonly string? _name;

    public SoundId(string name) : this(Hash(name)) => _name = name;

    public uint Value { get; } = value;

    public static implicit operator SoundId(string name) => new(name);

    public static implicit operator SoundId(uint value) => new(value);

    public static uint Hash(string name)
    {
        Span<byte> bytes = stackalloc byte[256];
        var hash = 2166136261u;
        foreach (var part in bytes[..Encoding.UTF8.GetBytes(name, bytes)])
            hash = unchecked(hash * 16777619u) ^ (part is >= (byte)'A' and <= (byte)'Z' ? (byte)(part + 32) : part);
        return hash;
    }

    public bool Equals(SoundId other) => Value == other.Value;

    public override bool Equals(object? obj) => obj is SoundId other && Equals(other);

    public override int GetHashCode() => (int)Value;

    public override string ToString() => _name ?? $"{Value}";
}

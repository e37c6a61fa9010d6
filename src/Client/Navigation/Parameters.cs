using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Fieldmark.Client.Navigation;

/// <summary>
/// What travels with an address to the screen. Every value keeps its type and is found only as that type; values that stood in the
/// address itself are texts, whole numbers or floats.
/// </summary>
public sealed class Parameters : IEnumerable<KeyValuePair<string, object?>>
{
    readonly Dictionary<string, object?> _values = [];

    public void Add(string key, object? value) => _values.Add(key, value);

    public bool TryAdd(string key, object? value) => _values.TryAdd(key, value);

    /// <summary>Keeps something with the address, for when the player comes back to it.</summary>
    public void Set(string key, object? value) => _values[key] = value;

    /// <summary>
    /// Keeps what the player chooses on a screen for when he comes back to it, as after an error that took its place. Answers what was
    /// kept.
    /// </summary>
    public T Keep<T>(string key, T choice) where T : class
    {
        TryAdd(key, choice);
        return GetParam<T>(key) ?? choice;
    }

    /// <summary>Takes out what counts once, and not again when the player comes back to the address.</summary>
    public bool Take(string key) => _values.Remove(key);

    public bool TryGetParam<T>(string key, [MaybeNullWhen(false)] out T value)
    {
        if (_values.TryGetValue(key, out var found) && found is T typed)
        {
            value = typed;
            return true;
        }
        value = default;
        return false;
    }

    public T? GetParam<T>(string key) => TryGetParam<T>(key, out var value) ? value : default;

    public IEnumerator<KeyValuePair<string, object?>> GetEnumerator() => _values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

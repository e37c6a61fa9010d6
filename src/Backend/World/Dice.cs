namespace Fieldmark.Backend.World;

/// <summary>Random numbers that follow from a seed alone, so that every machine and every version makes the same world.</summary>
public sealed class Dice
{
    public Dice(ulong seed) => State = seed;

    /// <summary>Each topic has dice of its own: a new card then never changes what a pack holds.</summary>
    public Dice(string topic) => State = Hash(topic);

    /// <summary>A seed from which the dice go on as they are now.</summary>
    public ulong State { get; private set; }

    /// <summary>A whole number from 0 up to, but not including, <paramref name="limit"/>.</summary>
    public int Below(int limit) => (int)((Next() >> 32) * (ulong)limit >> 32);

    /// <summary>A whole number from <paramref name="first"/> to <paramref name="last"/>, both included.</summary>
    public int Between(int first, int last) => first + Below(last - first + 1);

    public bool Chance(int percent) => Below(100) < percent;

    public T Pick<T>(IReadOnlyList<T> items) => items[Below(items.Count)];

    /// <summary>The index of a weight, chosen in proportion to the weights.</summary>
    public int Weighted(ReadOnlySpan<int> weights)
    {
        var sum = 0;
        foreach (var weight in weights)
            sum += weight;
        var left = Below(sum);
        for (var i = 0; ; i++)
        {
            left -= weights[i];
            if (left < 0)
                return i;
        }
    }

    public void Shuffle<T>(IList<T> items)
    {
        for (var i = items.Count - 1; i > 0; i--)
        {
            var other = Below(i + 1);
            (items[i], items[other]) = (items[other], items[i]);
        }
    }

    ulong Next()
    {
        // SplitMix64: one addition and two multiplications give numbers good enough for any game.
        State += 0x9E3779B97F4A7C15;
        var z = State;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return z ^ z >> 31;
    }

    static ulong Hash(string text)
    {
        // string.GetHashCode differs from run to run, so FNV-1a stands in for it.
        var hash = 14695981039346656037;
        foreach (var character in text)
            hash = (hash ^ character) * 1099511628211;
        return hash;
    }
}

using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Choices that follow from a text alone, so that an id looks the same on every machine and for ever.</summary>
sealed class Seed
{
    ulong _state;

    public Seed(string text)
    {
        _state = 14695981039346656037;
        foreach (var character in text)
            _state = (_state ^ character) * 1099511628211;
    }

    /// <summary>
    /// The number that an id ends in, so that the members of a series all differ; else one that follows from the whole id.
    /// </summary>
    public static int Serial(string id)
    {
        var digits = id.Length;
        while (digits > 0 && char.IsAsciiDigit(id[digits - 1]))
            digits--;
        return int.TryParse(id.AsSpan(digits), out var number) ? Math.Max(0, number - 1) : new Seed(id).Below(10_000);
    }

    /// <summary>A whole number from 0 up to, but not including, the limit.</summary>
    public int Below(int limit)
    {
        _state += 0x9e3779b97f4a7c15;
        var mixed = _state;
        mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
        mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
        mixed ^= mixed >> 31;
        return (int)((mixed >> 32) * (ulong)limit >> 32);
    }

    public bool Chance(int percent) => Below(100) < percent;

    public T Pick<T>(params ReadOnlySpan<T> items) => items[Below(items.Length)];

    /// <summary>The first item, in the seed's own order, that stands out from all given colours; else the one that does so best.</summary>
    public SKColor PickApart(ReadOnlySpan<SKColor> items, float distance, params ReadOnlySpan<SKColor> from)
    {
        var start = Below(items.Length);
        var best = items[start];
        var bestDistance = -1f;
        for (var i = 0; i < items.Length; i++)
        {
            var item = items[(start + i) % items.Length];
            var nearest = float.MaxValue;
            foreach (var other in from)
                nearest = Math.Min(nearest, Inks.Distance(item, other));
            if (nearest >= distance)
                return item;
            if (nearest > bestDistance)
                (best, bestDistance) = (item, nearest);
        }
        return best;
    }
}

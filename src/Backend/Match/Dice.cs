namespace Fieldmark.Backend.Match;

/// <summary>A random generator whose whole state is one number, so that it can be part of a match and be kept with it.</summary>
public static class Dice
{
    /// <summary>A number from 0 to below <paramref name="limit"/>.</summary>
    public static int Roll(ref ulong state, int limit)
    {
        state += 0x9E3779B97F4A7C15;
        var mixed = state;
        mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        mixed ^= mixed >> 31;
        return (int)((mixed >> 32) * (ulong)limit >> 32);
    }
}

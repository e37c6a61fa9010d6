namespace Fieldmark.Bench;

/// <summary>Marks a static method without arguments as a benchmark, and names the figures that it reports.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class BenchmarkAttribute(params string[] names) : Attribute
{
    public string[] Names => names;

    /// <summary>
    /// How often it runs; the least of each figure counts. For what a neighbour on the machine can only make worse, while a fault of
    /// our own is there every time.
    /// </summary>
    public int Rounds { get; init; } = 1;
}

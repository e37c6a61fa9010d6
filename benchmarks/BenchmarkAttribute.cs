namespace Fieldmark.Bench;

/// <summary>Marks a static method without arguments as a benchmark, and names the figures that it reports.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class BenchmarkAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/*
 * Collects the benchmarks of this assembly by reflection, from public and private static methods
 * that carry a BenchmarkAttribute, in the order of their first names.
 */
using System.Reflection;

namespace Fieldmark.Bench;

/// <summary>A benchmark and the figures it reports.</summary>
sealed record Benchmark(string[] Names, int Rounds, Action Run)
{
    /// <summary>
    /// Built once. A marked method that takes arguments or returns something makes CreateDelegate
    /// throw.
    /// </summary>
    public static IReadOnlyList<Benchmark> All { get; } =
    [
        .. from type in typeof(Benchmark).Assembly.GetTypes()
           from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
           let attribute = method.GetCustomAttribute<BenchmarkAttribute>()
           where attribute != null
           orderby attribute.Names[0]
           select new Benchmark(attribute.Names, attribute.Rounds, method.CreateDelegate<Action>()),
    ];
}

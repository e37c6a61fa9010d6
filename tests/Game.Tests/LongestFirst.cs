using Xunit;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Fieldmark.Game.Tests.LongestFirst))]

namespace Fieldmark.Game.Tests;

/// <summary>Whoever plays the whole game begins first, or the rest of the machine would wait for him in the end.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        [.. testCollections.OrderByDescending(tests => tests.TestCollectionDisplayName.Contains(".Whole.", StringComparison.Ordinal))];
}

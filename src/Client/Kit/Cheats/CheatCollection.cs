using System.Reflection;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>Every entry that is declared anywhere in the game, by group.</summary>
public sealed class CheatCollection(IEnumerable<Assembly> assemblies)
{
    readonly Lazy<IReadOnlyList<CheatGroup>> _groups = new(() =>
    [
        .. assemblies.SelectMany(assembly => assembly.GetTypes())
            .SelectMany(type =>
                type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Select(method => (Mark: method.GetCustomAttributes().OfType<ICheatAttribute>().FirstOrDefault(), Method: method))
            .Where(found => found.Mark != null)
            .GroupBy(found => found.Mark!.Group, found => new Cheat(found.Mark!, found.Method))
            .Select(group => new CheatGroup(group.Key, [.. group]))
            .OrderBy(group => group.Name, StringComparer.CurrentCulture),
    ]);

    /// <summary>Sorted by name. Looked for when somebody first asks, since players never do.</summary>
    public IReadOnlyList<CheatGroup> Groups => _groups.Value;
}

/// <summary>Entries that belong together, in the order in which they were found.</summary>
public sealed record CheatGroup(string Name, IReadOnlyList<Cheat> Cheats);

/// <summary>A marked function.</summary>
public sealed record Cheat(ICheatAttribute Attribute, MethodInfo Method);

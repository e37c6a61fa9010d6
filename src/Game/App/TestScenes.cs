/*
 * Collects the static methods marked with TestScene from the assemblies in GameClient.Floors,
 * keyed by scene name.
 */
using System.Reflection;

namespace Fieldmark.Game.App;

/// <summary>Finds the scenes to try things out.</summary>
public static class TestScenes
{
    /// <summary>
    /// Built once, on first use of the class. Two scenes with the same name, or a marked method
    /// that takes parameters, make it throw.
    /// </summary>
    public static IReadOnlyDictionary<string, Func<SceneObject>> All { get; } = GameClient.Floors
        .SelectMany(floor => floor.GetTypes())
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Select(method => (Name: method.GetCustomAttribute<TestSceneAttribute>()?.Name, Method: method))
        .Where(found => found.Name != null)
        .OrderBy(found => found.Name, StringComparer.Ordinal)
        .ToDictionary(found => found.Name!, found => found.Method.CreateDelegate<Func<SceneObject>>());
}

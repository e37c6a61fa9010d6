using System.Reflection;

namespace Fieldmark.Game.Ui;

/// <summary>Marks a method that builds a scene to try something out: `./play --scene NAME` opens it, and the tests save its picture.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TestSceneAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>Finds the scenes to try things out.</summary>
public static class TestScenes
{
    public static IReadOnlyDictionary<string, Func<SceneObject>> All { get; } = typeof(TestScenes).Assembly.GetTypes()
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Select(method => (Name: method.GetCustomAttribute<TestSceneAttribute>()?.Name, Method: method))
        .Where(found => found.Name != null)
        .OrderBy(found => found.Name, StringComparer.Ordinal)
        .ToDictionary(found => found.Name!, found => found.Method.CreateDelegate<Func<SceneObject>>());
}

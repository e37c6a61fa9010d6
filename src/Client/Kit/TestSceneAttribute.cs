namespace Fieldmark.Client.Kit;

/// <summary>
/// Marks a method that builds a scene to try something out: `./play --scene NAME` opens it, and the tests save its picture.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TestSceneAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

namespace Fieldmark.Engine;

/// <summary>What can be placed in a scene: an object, or a component that stands for its object.</summary>
public interface ISceneItem
{
    SceneObject Object { get; }
}

namespace Fieldmark.Engine;

public sealed partial class SceneObject
{
    void LayoutChanged() { }

    void ComponentAdded(Component component) { }
}

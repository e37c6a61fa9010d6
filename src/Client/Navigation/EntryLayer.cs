namespace Fieldmark.Client.Navigation;

/// <summary>
/// Something that lies over every screen for the whole run, such as the error screen. The modules register theirs; the higher
/// order lies on top. The loading screen has 0, the splash 1.
/// </summary>
public sealed record EntryLayer(SceneObject Object, int Order);

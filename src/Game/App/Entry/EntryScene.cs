using Fieldmark.Engine;
using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.App.Entry;

/// <summary>What stays for the whole run: the navigator, and what lies over every screen.</summary>
public sealed class EntryScene
{
    readonly SceneObject _root = new("Entry"), _backdrop = new("Backdrop") { Active = false }, _loading = new("Loading") { Active = false };

    public EntryScene() => Navigator = _root.Add(new SceneNavigator
    {
        LoadingScreen = _loading.Add(new LoadingScreenViewModel()),
        Backdrop = _backdrop.Add(new ScreenshotBackground()),
    });

    public SceneNavigator Navigator { get; }

    void Initialise(IEnumerable<EntryLayer> layers)
    {
        foreach (var layer in layers.Append(new EntryLayer(_loading, 0)).OrderBy(layer => layer.Order))
            _root.Add(layer.Object);
    }

    public void Load(SceneLoader sceneLoader)
    {
        sceneLoader.Load(_root.Name, _root, SceneLayer.Entry);
        // It lies between the screens and their popups, so it needs a scene of its own.
        sceneLoader.Load(_backdrop.Name, _backdrop, SceneLayer.Backdrop);
    }
}

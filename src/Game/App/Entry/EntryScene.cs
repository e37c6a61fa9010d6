using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Game.Navigation;

namespace Fieldmark.Game.App.Entry;

/// <summary>What stays for the whole run: the navigator, and what lies over every screen.</summary>
public sealed class EntryScene
{
    readonly SceneObject _root = new("Entry"), _loading = new("Loading") { Active = false };
    readonly SceneObject _backdrop = new BlurBehind().Named("Backdrop").Blocking().Hidden().Object;

    public EntryScene() => Navigator = _root.Attach(new SceneNavigator
    {
        LoadingScreen = _loading.Attach(new LoadingScreenViewModel()),
        Backdrop = _backdrop,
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

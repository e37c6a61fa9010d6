using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.App.Start;

namespace Fieldmark.Game.App.Entry;

/// <summary>What stays for the whole run: the navigator, and what lies over every screen.</summary>
public sealed class EntryScene
{
    readonly SceneObject _root = new("Entry");

    public EntryScene()
    {
        Navigator = _root.Attach(new SceneNavigator
        {
            LoadingScreen = new LoadingScreenViewModel().Hidden(),
            Backdrop = new ScreenshotBackgroundScreenViewModel().Named("Backdrop"),
        });
        Gate = _root.Attach(new PopupGate(Navigator));
    }

    public SceneNavigator Navigator { get; }

    public PopupGate Gate { get; }

    /// <summary>The layers come only now: their services may need the navigator or the gate, which must be there before them.</summary>
    public void Load(EntryInstaller installer, SceneLoader sceneLoader, IEnumerable<EntryLayer> layers, GameOptions options)
    {
        _root.Attach(installer);
        if (options.FirstUrl != null)
            layers = layers.Append(new EntryLayer(new StartFrame().With(new Bootstrap(options.FirstUrl, options)), 1));
        _root.Add(Navigator.Backdrop.RawImage.Object);
        foreach (var layer in layers.Append(new EntryLayer(Navigator.LoadingScreen, 0)).OrderBy(layer => layer.Order))
            _root.Add(layer.Object);

        sceneLoader.Load(_root.Name, _root, SceneLayer.Entry);
        // It lies between the screens and their popups, so it needs a scene of its own.
        sceneLoader.Load(Navigator.Backdrop.Object.Name, Navigator.Backdrop, SceneLayer.Backdrop);
    }
}

/*
 * Shows a frame-rate graph in a small panel that is registered as a scene of its own, and puts a
 * checkbox for it into the developer menu. The checkbox stores nothing: whether the scene is found
 * among the present ones decides both its tick and which way a click goes.
 */
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Navigation;
using ImGuiNET;

namespace Fieldmark.Client.Platform.Overlay;

/// <summary>A small scene above all others that shows how fast the game runs. It lets every pointer through.</summary>
static class PerformanceOverlay
{
    public const string SceneName = "PerformanceOverlay";

    [TestScene("performance")]
    public static SceneObject Build() => new SceneObject(SceneName).Children(
        new Box { Colour = Palette.Ink.WithAlpha(220), Radius = 20 }.At(20, 1728, 480, 172).Children(
            Plain("", Letters.Condensed(30)).Out(out var text).At(16, 8, 448, 40),
            new Mask { Radius = 12 }.At(16, 52, 448, 104).Children(new FPSGraph { FpsText = text })));

    [CheatGUI("Overlay")]
    static void RenderGUI(SceneLoader sceneLoader, Runtime runtime)
    {
        var scene = runtime.Scenes.Find(SceneName);
        var isShown = scene != null;
        if (!ImGui.Checkbox("Performance Overlay", ref isShown))
            return;
        // A click has already flipped isShown, so the scene found before it tells what to do.
        if (scene != null)
            runtime.Scenes.Unload(scene);
        else
            sceneLoader.Load(SceneName, SceneLayer.Entry);
    }
}

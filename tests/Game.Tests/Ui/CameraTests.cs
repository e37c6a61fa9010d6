/*
 * Follows which UI camera is active and enabled while scenes activate, deactivate or unload
 * theirs; without one, the default camera takes over.
 */
using Fieldmark.Client.Ui.Cameras;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

public sealed class CameraTests
{
    readonly Camera _default = new(), _match = new(), _packs = new();

    [Fact]
    public void A_scene_gives_back_its_camera_and_nobody_else_s()
    {
        using var service = new CameraService(_default);
        var active = new List<Camera?>();
        service.ActiveUICamera.Subscribe(active.Add);

        service.ActivateUICamera(_match);
        service.ActivateUICamera(_match);
        service.ActivateUICamera(_packs);
        // _packs is active by now, so giving up _match changes nothing and publishes nothing; the
        // repeated activation above is silent too.
        service.DeactivateUICamera(_match);
        service.DeactivateUICamera(_packs);

        Assert.Equal([_default, _match, _packs, _default], active);
        Assert.Equal([true, false, false], [_default.Enabled, _match.Enabled, _packs.Enabled]);
    }

    [Fact]
    public void The_default_camera_returns_when_a_scene_goes_without_a_word()
    {
        using var service = new CameraService(_default);
        using var runtime = new Runtime();
        var scene = runtime.Scenes.Load("match", new SceneObject("Scene", _match));
        service.ActivateUICamera(_match);

        runtime.Scenes.Unload(scene);

        // Subscribing only after the unload is enough, because the service hands a new subscriber
        // its current camera.
        Camera? active = null;
        service.ActiveUICamera.Subscribe(camera => active = camera);
        Assert.Equal((_default, true), (active, _default.Enabled));
    }
}

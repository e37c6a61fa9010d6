namespace Fieldmark.Client.Ui.Cameras;

/// <summary>Puts a scene's own camera into use while the scene is shown.</summary>
public sealed class SceneCamera(Camera camera) : Component
{
    ICameraService? _cameraService;

    void Initialise(ICameraService? cameraService) => _cameraService = cameraService;

    protected override void OnEnable() => _cameraService?.ActivateUICamera(camera);

    protected override void OnDisable() => _cameraService?.DeactivateUICamera(camera);
}

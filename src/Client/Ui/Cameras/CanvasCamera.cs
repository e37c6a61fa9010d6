/*
 * Hands each active camera, null included, to the Perspective on its object, from Start until the
 * object is destroyed.
 */
namespace Fieldmark.Client.Ui.Cameras;

/// <summary>Lets the space on its object be seen through whichever camera is active.</summary>
public sealed class CanvasCamera : Component
{
    ICameraService? _cameraService;
    IGameLogger? _logger;
    IDisposable? _following;

    void Initialise(ICameraService? cameraService, IGameLogger? logger) => (_cameraService, _logger) = (cameraService, logger);

    protected override void Start()
    {
        var canvas = Object.Get<Perspective>();
        // Without a Perspective the error is logged once, and the cameras that follow are ignored.
        if (canvas == null)
            _logger?.Error("Camera canvas does not work with overlay canvases", Object);
        _following = _cameraService?.ActiveUICamera.Subscribe(camera => canvas?.Camera = camera);
    }

    protected override void OnDestroy() => _following?.Dispose();
}

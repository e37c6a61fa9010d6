/*
 * Switches the UI to one camera at a time and tells subscribers which. Activating a camera
 * disables the last one and watches for the new one's destruction, which leads back to the default
 * camera just as an explicit deactivation does.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Fieldmark.Client.Ui.Cameras;

/// <summary>Switches between the default camera and those of scenes.</summary>
public sealed class CameraService : ICameraService, IDisposable
{
    readonly BehaviorSubject<Camera?> _activeUICamera = new(null);
    readonly Camera _defaultUICamera;
    CancellationTokenRegistration _onCameraDestroy;

    public CameraService(Camera defaultUICamera)
    {
        _defaultUICamera = defaultUICamera;
        ActivateUICamera(defaultUICamera);
    }

    public IObservable<Camera?> ActiveUICamera => _activeUICamera.AsObservable();

    public void ActivateUICamera(Camera? camera)
    {
        var last = _activeUICamera.Value;
        if (camera == last)
            return;
        last?.Enabled = false;
        camera?.Enabled = true;
        _onCameraDestroy.Dispose();
        // A scene may go without a word.
        _onCameraDestroy = camera?.Destroyed.Register(() => DeactivateUICamera(camera)) ?? default;
        // Told last, so that subscribers find the new camera already enabled.
        _activeUICamera.OnNext(camera);
    }

    public void DeactivateUICamera(Camera camera)
    {
        // If B has replaced A, a late call for A leaves B in use.
        if (camera == _activeUICamera.Value)
            ActivateUICamera(_defaultUICamera);
    }

    public void Dispose() => _onCameraDestroy.Dispose();
}

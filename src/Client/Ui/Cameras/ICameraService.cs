namespace Fieldmark.Client.Ui.Cameras;

/// <summary>Knows the one camera through which spaces are seen. A scene brings its own while it is shown, and gives it back.</summary>
public interface ICameraService
{
    /// <summary>The present one at once.</summary>
    IObservable<Camera?> ActiveUICamera { get; }

    void ActivateUICamera(Camera? camera);

    /// <summary>Returns to the default camera, whatever was active before. Does nothing for a camera that isn't in use.</summary>
    void DeactivateUICamera(Camera camera);
}

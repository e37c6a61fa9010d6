namespace Fieldmark.Client.LiveAssets;

/// <summary>Whatever shows a picture that has to be downloaded.</summary>
public interface ILivePicture : ISceneItem
{
    bool IsLive { get; }

    /// <summary>Whether there is a picture to show that has not arrived yet.</summary>
    bool IsMissing { get; }
}

public static class LivePictureExtensions
{
    /// <summary>For a screen that wants to be whole from its first moment: waits for its pictures, this long at most.</summary>
    public static FrameWait WaitForPictures(this Component screen, double seconds)
    {
        var time = screen.Runtime.Time;
        var end = time.Now + seconds;
        return screen.Runtime.Frames.Until(() => time.Now > end || screen.HasItsPictures(), screen.Destroyed);
    }

    public static bool HasItsPictures(this Component screen) =>
        !screen.Object.FindAll<ILivePicture>().Any(static picture => picture is { IsLive: true, IsMissing: true });
}

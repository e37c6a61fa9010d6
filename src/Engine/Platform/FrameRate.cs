namespace Fieldmark.Engine.Platform;

/// <summary>How often the game is drawn. The window follows it from the next frame on.</summary>
public sealed class FrameRate
{
    /// <summary>How many refreshes of the screen a frame waits for; 0 does not wait.</summary>
    public int VerticalSync { get; set; } = 1;

    /// <summary>Frames a second at most, or -1 to leave it to the screen.</summary>
    public int Target { get; set; } = -1;

    /// <summary>So few frames are asked for that mere decoration is left out.</summary>
    public bool IsSavingPower => Target is > 0 and <= 30;

    /// <summary>Without any limit a driver that does not wait would keep a whole processor busy.</summary>
    internal double ShortestFrame => 1.0 / (Target > 0 ? Target : 250);
}

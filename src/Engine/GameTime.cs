namespace Fieldmark.Engine;

/// <summary>
/// Game time: what animations and everything that waits on the screen are measured in. It only moves when the game is stepped.
/// </summary>
public sealed class GameTime
{
    /// <summary>Seconds since the start, scaled.</summary>
    public double Now { get; private set; }

    /// <summary>
    /// <see cref="Now"/> in steps of a twentieth of a second: for what glows or breathes while nothing else happens. All of it moves in the
    /// same frames, so those between need not be drawn.
    /// </summary>
    public double Calm => Math.Floor(Now * 20) / 20;

    /// <summary>Seconds since the start, as they were handed in.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Scaled length of this frame in seconds.</summary>
    public float Delta { get; private set; }

    /// <summary>Length of this frame in seconds, as it was handed in.</summary>
    public float UnscaledDelta { get; private set; }

    /// <summary>How fast game time runs: 1 is normal, 0 stands still.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Number of the current frame, from 1.</summary>
    public long Frame { get; private set; }

    internal void Advance(double seconds)
    {
        Frame++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        Delta = (float)(seconds * Scale);
        Now += seconds * Scale;
    }
}

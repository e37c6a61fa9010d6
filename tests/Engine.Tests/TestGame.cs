/*
 * Gives tests a running game to act on and look at: scene objects go in through the constructor,
 * and time passes in the frames that Step runs, which Tap and Drag call as well. It is the
 * runtime's own logger, so errors and warnings gather in Errors for a test to read.
 */
using SkiaSharp;

namespace Fieldmark.Engine.Tests;

/// <summary>A game without a window, whose log lines and pictures can be looked at.</summary>
sealed class TestGame : IDisposable, IGameLogger
{
    public TestGame(params SceneObject[] roots)
    {
        Runtime = new Runtime(log: this);
        foreach (var root in roots)
            Runtime.Scenes.Load(root.Name, root);
    }

    public Runtime Runtime { get; }

    public List<string> Errors { get; } = [];

    public void Step(int frames = 1, double seconds = 0.1)
    {
        for (var i = 0; i < frames; i++)
            Runtime.Step(seconds);
    }

    /// <summary>
    /// Takes a new picture on each call and cuts the coordinates to whole pixels, so 10.9 reads
    /// pixel 10.
    /// </summary>
    public SKColor ColourAt(float x, float y)
    {
        using var picture = Runtime.Capture();
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.GetPixel((int)x, (int)y);
    }

    public void Tap(float x, float y)
    {
        // No frame runs between press and release, so the game meets both in the one step below.
        Runtime.Input.Press(0, new SKPoint(x, y));
        Runtime.Input.Release(0, new SKPoint(x, y));
        Step();
    }

    /// <summary>Presses, moves through the points, one a frame, and lets go at the last.</summary>
    public void Drag(params (float X, float Y)[] points)
    {
        // Takes one frame more than there are points: two points give a step each for press, move
        // and release. Without a point this line throws.
        Runtime.Input.Press(0, new SKPoint(points[0].X, points[0].Y));
        Step();
        foreach (var (x, y) in points[1..])
        {
            Runtime.Input.Move(0, new SKPoint(x, y));
            Step();
        }
        Runtime.Input.Release(0, new SKPoint(points[^1].X, points[^1].Y));
        Step();
    }

    public void Dispose() => Runtime.Dispose();

    public void ErrorFormat(string format, params object?[] args) => Errors.Add(string.Format(format, args));
    public void Error(object? message, SceneObject? context = null) => Errors.Add($"{context?.Path}: {message}");
    public void Exception(Exception e) => Errors.Add(e.ToString());
    public void InfoFormat(string format, params object?[] args) { }
    public void Info(object? message, SceneObject? context = null) { }
    public void WarningFormat(string format, params object?[] args) => Errors.Add(string.Format(format, args));
    public void Warning(object? message, SceneObject? context = null) => Errors.Add($"{context?.Path}: {message}");
}

using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests;

/// <summary>
/// Draws every frame of a game, also those that its window would leave out, and fails if one of them would have differed.
/// </summary>
sealed class SkippedFrames : Component, IDisposable
{
    /// <summary>A trace this long has a picture or a font in it, and takes longer than drawing would.</summary>
    const int LongestTrace = 400_000;

    readonly FrameTrace _trace = new();
    readonly SKBitmap _window;
    readonly SKCanvas _canvas;
    readonly List<string> _faults = [];
    byte[] _shown = [];

    /// <param name="scale">Of the window, against the stage.</param>
    public SkippedFrames(Runtime runtime, float scale = 0.125f)
    {
        _window = new((int)(Stage.Width * scale), (int)(Stage.Height * scale));
        _canvas = new(_window);
        runtime.Stage.Resize(_window.Width, _window.Height);
        runtime.Scenes.Load("Skipped frames", this);
    }

    public int Drawn { get; private set; }

    public int Skipped { get; private set; }

    protected override async void Start()
    {
        while (!IsDestroyed)
        {
            await Runtime.Frames.End();
            if (!IsDestroyed)
                Check();
        }
    }

    void Check()
    {
        var hasChanged = _trace.HasChanged(Runtime);
        Runtime.Draw(_canvas);
        if (_trace.Size > LongestTrace)
            _faults.Add($"A frame of {Runtime.Scenes.Active?.Name} takes over {LongestTrace} bytes to compare.");
        if (hasChanged)
            Drawn++;
        else
            Skipped++;
        if (_window.GetPixelSpan().SequenceEqual(_shown))
            return;
        if (!hasChanged)
            _faults.Add($"Frame {Runtime.Time.Frame} of {Runtime.Scenes.Active?.Name} would have stayed stale.");
        _shown = _window.Bytes;
    }

    public void Dispose()
    {
        Object.Destroy();
        _trace.Dispose();
        _canvas.Dispose();
        _window.Dispose();
        Assert.Empty(_faults.Distinct().Take(5));
    }
}

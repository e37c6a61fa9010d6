using Fieldmark.Engine;
using Fieldmark.Engine.Platform;
using SkiaSharp;

namespace Fieldmark.Bench;

/// <summary>A window without a screen, of the size of the stage, whose frames end only when they are really drawn.</summary>
sealed class BenchWindow : IDisposable
{
    readonly GameWindow _window;

    public BenchWindow(int width = (int)Stage.Width, int height = (int)Stage.Height)
    {
        GameWindow.UseNoScreen();
        _window = new GameWindow("Benchmark", new SKSizeI(width, height));
        Console.Error.WriteLine($"Window: {width} x {height}");
    }

    /// <summary>Is shown every frame.</summary>
    public Action<SKImage>? Watcher { get; init; }

    public void Frame(Action<SKCanvas> draw)
    {
        if (Watcher == null)
        {
            _window.DrawAndWait(draw);
            return;
        }
        using var picture = _window.Picture(draw);
        Watcher(picture);
    }

    public void Dispose() => _window.Dispose();
}

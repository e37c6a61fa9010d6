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

    public void Frame(Action<SKCanvas> draw) => _window.DrawAndWait(draw);

    public void Dispose() => _window.Dispose();
}

using Fieldmark.Engine.Platform;
using Fieldmark.Game.App;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>All other tests look at what the processor draws. Players see what OpenGL makes of it.</summary>
public class OpenGlTests
{
    /// <summary>
    /// A few scenes that draw in every way there is. Smooth edges and letters come out a little otherwise, so squares of 16 pixels are
    /// compared; in a window as high as most screens, since some faults of drivers show at some sizes only.
    /// </summary>
    [Theory]
    [InlineData("possession-flip")]
    [InlineData("card-detail")]
    [InlineData("pitch")]
    [InlineData("kit-popup")]
    public void The_window_shows_what_the_processor_draws(string name)
    {
        const int width = 608, height = 1080, square = 16, tolerance = 25;
        GameWindow.UseNoScreen();
        using var window = new GameWindow(name, new SKSizeI(width, height));
        using SKBitmap shown = Draw(window.Picture), meant = Draw(static draw =>
        {
            using var surface = SKSurface.Create(new SKImageInfo(width, height));
            draw(surface.Canvas);
            return surface.Snapshot();
        });
        for (var y = 0; y < shown.Height; y++)
            for (var x = 0; x < shown.Width; x++)
            {
                SKColor a = shown.GetPixel(x, y), b = meant.GetPixel(x, y);
                var difference = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
                Assert.True(difference < tolerance, $"{a} instead of {b} around {x * square}, {y * square}");
            }

        // Each has a game of its own, since what keeps pictures of itself keeps them where it was drawn.
        SKBitmap Draw(Func<Action<SKCanvas>, SKImage> take)
        {
            using var runtime = SpeakingRuntime.Start(new RecordingLogger());
            runtime.Stage.Resize(width, height);
            runtime.Scenes.Load(name, TestScenes.All[name]());
            runtime.Step(0.5);
            runtime.Step(0.5);
            using var picture = take(runtime.Draw);
            using var pixels = SKBitmap.FromImage(picture);
            return pixels.Resize(
                new SKSizeI(width / square, height / square), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
        }
    }
}

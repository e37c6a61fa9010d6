using Fieldmark.Engine;
using Fieldmark.Game.App.Entry;
using SkiaSharp;

namespace Fieldmark.Desktop;

/// <summary>The picture that stands in the window while the game behind it is put together.</summary>
static class Splash
{
    public static void Draw(SKCanvas canvas, SKSizeI size)
    {
        var stage = new Stage();
        stage.Resize(size.Width, size.Height);
        canvas.Save();
        canvas.Translate(stage.Offset);
        canvas.Scale(stage.Scale);
        StartRings.Draw(canvas);
        canvas.Restore();
    }
}

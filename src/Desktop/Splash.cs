using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark.Desktop;

/// <summary>The picture that stands in the window while the game behind it is put together.</summary>
static class Splash
{
    static readonly SKColor[] Dusk =
        [0xff6e1644, 0xff8b1f49, 0xffad2f4c, 0xffd0454a, 0xffec6245, 0xffff8444, 0xffffa94d, 0xffffd06a];

    public static void Draw(SKCanvas canvas, SKSizeI size)
    {
        var stage = new Stage();
        stage.Resize(size.Width, size.Height);
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(0xff4a1d4f);
        canvas.Save();
        canvas.Translate(stage.Offset);
        canvas.Scale(stage.Scale);
        for (var i = 0; i < Dusk.Length; i++)
        {
            paint.Color = Dusk[i];
            canvas.DrawCircle(540, 820, 230 + 150 * (Dusk.Length - 1 - i), paint);
        }
        canvas.Restore();
    }
}

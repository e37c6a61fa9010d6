using Fieldmark.Art;
using Fieldmark.Engine;
using Fieldmark.Game.App.Start;
using SkiaSharp;

namespace Fieldmark.Desktop;

/// <summary>
/// The first thing to be seen, drawn before anything of the game is there. The start screen has the same rings, hill and name
/// in the same places, so that the footballer seems to step into the picture.
/// </summary>
static class Splash
{
    public static void Draw(SKCanvas canvas, SKSizeI size)
    {
        var stage = new Stage();
        stage.Resize(size.Width, size.Height);
        canvas.Clear(Inks.Ink);
        canvas.Translate(stage.Offset);
        canvas.Scale(stage.Scale);
        canvas.ClipRect(new SKRect(0, 0, Stage.Width, Stage.Height));
        StartRings.Draw(canvas);

        using var paint = new SKPaint { IsAntialias = true, Color = Inks.Ink };
        using var hill = new SKPathBuilder();
        hill.MoveTo(0, 1300);
        hill.QuadTo(540, 1190, Stage.Width, 1300);
        hill.LineTo(Stage.Width, Stage.Height);
        hill.LineTo(0, Stage.Height);
        hill.Close();
        using var ground = hill.Detach();
        canvas.DrawPath(ground, paint);

        paint.Color = Inks.Chalk;
        using var face = SKTypeface.FromFile(Content.Path("fonts", "dela-gothic-one.ttf"));
        using var font = new SKFont(face, 140) { Subpixel = true };
        canvas.DrawText("Fieldmark", 540, 1453, SKTextAlign.Center, font, paint);
    }

    /// <summary>The sign of the game's window: the ball in front of its rings.</summary>
    public static SKImage DrawIcon(int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        canvas.Scale(size / 128f);
        using var frame = new SKRoundRect(new SKRect(2, 2, 126, 126), 30);
        canvas.ClipRoundRect(frame, antialias: true);
        canvas.Translate(64, 64);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < Inks.Dusk.Count; i++)
        {
            paint.Color = Inks.Dusk[i];
            canvas.DrawCircle(0, 0, 52 + 9 * (Inks.Dusk.Count - 1 - i), paint);
        }
        BallDesign.Match.Draw(canvas, 42);
        return surface.Snapshot();
    }
}

using Fieldmark.Engine;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>One picture of numbered frames, so that motion can be looked at.</summary>
static class Film
{
    const int SheetWidth = 1800, Caption = 24;

    /// <summary>Runs this much game time, and saves frames from even steps through it to artifacts/pictures/film-NAME.png.</summary>
    /// <param name="part">What to show of the stage, if not all of it.</param>
    /// <param name="eachStep">Called before every step with how far the film is, from 0 to 1: to move a pointer meanwhile.</param>
    public static void SaveFilm(
        this Runtime runtime, string name, double seconds, int frames = 12, SKRect? part = null, Action<float>? eachStep = null)
    {
        var shown = part ?? new SKRect(0, 0, Stage.Width, Stage.Height);
        var columns = Math.Min(frames, shown.Width > shown.Height ? 3 : 6);
        var scale = Math.Min(1, SheetWidth / (columns * shown.Width));
        var cell = new SKSize(shown.Width * scale, shown.Height * scale + Caption);
        using var sheet =
            Runtime.CreateSurface(new SKSizeI((int)(cell.Width * columns), (int)(cell.Height * ((frames - 1) / columns + 1))));
        using var font = new SKFont(SKTypeface.FromFile(Content.Path("fonts", "sofia-sans-condensed-700-latin.ttf")), 20);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        sheet.Canvas.Clear(SKColors.Black);
        var time = 0.0;
        for (var frame = 0; frame < frames; frame++)
        {
            for (; time < seconds * frame / (frames - 1) - 1e-6; time += TestGame.Frame)
            {
                eachStep?.Invoke((float)(time / seconds));
                runtime.Step(TestGame.Frame);
            }
            var (x, y) = (frame % columns * cell.Width, frame / columns * cell.Height);
            using var picture = runtime.Capture(scale);
            var source = SKRect.Create(shown.Left * scale, shown.Top * scale, cell.Width - 2, cell.Height - Caption);
            sheet.Canvas.DrawImage(picture, source, SKRect.Create(x, y + Caption, source.Width, source.Height), SKSamplingOptions.Default);
            sheet.Canvas.DrawText($"{frame + 1}   {time:0.00} s", x + 4, y + 18, SKTextAlign.Left, font, ink);
        }
        using var film = sheet.Snapshot();
        Pictures.Save(film, $"film-{name}");
    }
}

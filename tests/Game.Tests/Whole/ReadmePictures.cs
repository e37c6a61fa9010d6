/*
 * Plays one game from home through a pack opening into a match, and lays five captures side by
 * side in a single JPEG. One game carries its state through all steps, so the pictures are taken
 * in order of play, not in their order on the sheet.
 */
using Fieldmark.Engine;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.Rewards;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Whole;

public sealed class ReadmePictures
{
    const int Count = 5, Width = 324, Height = 576, Gap = 10;

    /// <summary>
    /// Explicit, so an ordinary test run leaves the picture in the docs folder alone; a run on
    /// request overwrites it.
    /// </summary>
    [Fact(Explicit = true)]
    public void Takes_the_pictures()
    {
        // The last picture has no gap after it: 5 * (324 + 10) - 10 makes 1660 pixels.
        using var sheet = Runtime.CreateSurface(new SKSizeI(Count * (Width + Gap) - Gap, Height));
        sheet.Canvas.Clear(SKColors.White);
        using var game = TestGame.AtHome(Player.Rich, backend: options => options with { MatchPauses = false });
        game.Step(3);
        game.Tap("Cup");
        Take(0, after: 1);
        game.Tap("Cards");
        Take(4, after: 1);

        game.Award(new() { Packs = { game.Pack(9) } });
        while (!game.FaceUp().Any())
        {
            game.Tap(Opening.Middle);
            game.Step(3);
        }
        Take(3, after: 1);
        game.TakeRewards();

        var seat = new Seat(game);
        seat.Search(MatchType.Training);
        seat.PlayUntil(() => seat.IsAsked && game.Seen<PitchCardViewModel>().Count() >= 6 && seat.Player.IsWatching);
        Take(1, after: 3);
        seat.PlayUntil(() => game.Shows("Attack won") || game.Shows("Ball won"));
        Take(2, after: 0.6);

        using var all = sheet.Snapshot();
        using var jpeg = all.Encode(SKEncodedImageFormat.Jpeg, 88);
        File.WriteAllBytes(Path.Join(Content.Folder, "../docs/screens.jpg"), jpeg.ToArray());

        // Places count from the left, so place 3 starts at 3 * 334 = 1002 pixels.
        void Take(int place, double after)
        {
            game.Runtime.Input.Leave(0);
            game.Step(after);
            game.WaitForPictures();
            // The last ones still come in.
            game.Step(0.3);
            using var picture = game.Runtime.Capture(2 * Width / Stage.Width);
            sheet.Canvas.DrawImage(
                picture, SKRect.Create(place * (Width + Gap), 0, Width, Height), new SKSamplingOptions(SKFilterMode.Linear));
        }
    }
}

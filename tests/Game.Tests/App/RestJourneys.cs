using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>The window leaves out frames that show nothing new, and only those.</summary>
public class RestJourneys
{
    [Fact]
    public void No_frame_of_the_start_and_the_tabs_stays_stale_and_each_page_comes_to_rest()
    {
        using var game = TestGame.Play(player: Player.Rich);
        using var frames = new SkippedFrames(game.Runtime);
        game.GoHome();
        foreach (var tab in (string[])["Store", "Cards", "Trading", "Home"])
        {
            game.Tap(tab);
            game.Step(1);
            game.WaitForPictures();
            game.StepUntil(() => DrawnWithin(1) <= 3, $"The rest of {tab}", limit: 10);
        }

        int DrawnWithin(double seconds)
        {
            var before = frames.Drawn;
            game.Step(seconds);
            return frames.Drawn - before;
        }
    }
}

using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>Whoever double-clicks out of habit gets what he would have got by a click.</summary>
public class DoubleClickJourneys
{
    static readonly SKPoint BackArrow = new(76, 84);

    [Theory]
    [InlineData(0.15)]
    [InlineData(0.25)]
    [InlineData(0.35)]
    public void The_way_back_leads_home_and_no_further(double pause)
    {
        using var game = TestGame.AtHome(Player.Rich);
        foreach (var screen in new[] { "Challenges", "Season pass" })
        {
            game.Tap(screen);
            game.StepUntil(() => !game.IsHome, screen);
            game.Step(0.6);
            game.DoubleClick(BackArrow, pause);
            game.Step(1);
            Assert.True(game.IsHome, $"{screen} leads to {game.Runtime.Scenes.Active?.Name}.");
        }
    }
}

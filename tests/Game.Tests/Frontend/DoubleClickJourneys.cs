/*
 * Double-clicks the back arrow on screens reached from home and checks that one screen is left,
 * not two. Each test keeps a single game, so each turn of its loop starts where the last
 * double-click ended.
 */
using Fieldmark.Game.Tests.Frontend.Home;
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
            // Both clicks fall on the same spot, so the second may meet the screen that lies
            // behind the one being closed.
            game.DoubleClick(BackArrow, pause);
            game.Step(1);
            Assert.True(game.IsHome, $"{screen} leads to {game.Runtime.Scenes.Active?.Name}.");
        }
    }

    [Theory]
    [InlineData(0.15)]
    [InlineData(0.35)]
    public void The_way_back_from_the_prizes_ends_at_the_table_and_from_there_at_home(double pause)
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.TurnTo(MatchType.Competitive);
        game.TapAtHome("Table");
        game.Tap("See the prizes");
        game.StepUntil(() => game.Runtime.Scenes.Active?.Name == "WeeklyPrizes", "The prizes");
        // The order is the way back: the first double-click must stop at the table, or the second
        // could not lead from there to home.
        foreach (var screen in new[] { "Leaderboard", "Frontend" })
        {
            game.Step(0.6);
            game.DoubleClick(BackArrow, pause);
            game.Step(1);
            Assert.Equal(screen, game.Runtime.Scenes.Active?.Name);
        }
    }
}

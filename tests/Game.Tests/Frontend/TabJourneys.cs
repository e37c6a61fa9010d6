using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Game.Frontend;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

public class TabJourneys
{
    [Fact]
    public void A_page_that_was_drawn_ahead_comes_in_with_all_its_cards()
    {
        using var game = TestGame.AtHome(Player.Rich);
        var ahead = game.Runtime.Scenes.FindAll<DrawnAhead>().Single();
        List<SceneObject> drawn = [];
        game.StepUntil(() =>
        {
            if (ahead.Subject is { } page && !drawn.Contains(page))
                drawn.Add(page);
            return drawn.Count == 3 && ahead.Subject == null;
        }, "Three pages drawn ahead");

        game.Tap("Cards");
        var cards = 0;
        for (var frame = 0; frame < 30; frame++)
        {
            var seen = game.Seen<CardArt>().ToArray();
            Assert.DoesNotContain(seen, card => card.Picture == null);
            cards = Math.Max(cards, seen.Length);
            game.Step();
        }
        Assert.True(cards >= 9, $"Only {cards} cards came in.");
    }

    [Fact]
    public void Pages_slide_at_once_tell_only_where_they_arrive_and_the_back_key_walks_back_through_them()
    {
        using var game = TestGame.AtHome();
        var arrivals = new List<FrontendTab?>();
        using var following = game.Get<IFrontendService>().OnTabChanged.Subscribe(arrivals.Add);
        var strip = game.See<FrontendScreenViewModel>().Object.Find("Strip")!;
        var before = strip.Corner.X;

        game.Tap("Cards");
        game.Step(0.1);
        Assert.True(strip.Corner.X > before);
        game.Tap("Trading");
        game.StepUntil(() => arrivals.Count == 2);
        game.StepUntil(() => strip.Children.Count(page => page.Find("Seen")!.Active) == 1);

        foreach (var count in (int[])[3, 4])
        {
            game.Key("Escape");
            game.StepUntil(() => arrivals.Count == count);
        }
        game.Key("Escape");
        game.Step(1);
        Assert.True(game.IsHome);
        Assert.Equal([FrontendTab.Home, FrontendTab.Trading, FrontendTab.Cards, FrontendTab.Home], arrivals);
    }
}

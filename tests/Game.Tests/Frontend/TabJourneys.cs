/*
 * Checks how the game moves between its tabs and how it prepares pages before the player visits
 * them. Pages in preparation are present in the scene as DrawnAhead objects: IsDrawingAhead asks
 * whether one of them is at work now, WaitUntilDrawnAhead steps the game until none is left. The
 * tests hold the preparation up with popups, the wheel and gliding lists, and make sure that it
 * stays silent. Where time would blur the result, a fake clock replaces the real one.
 */
using System.Collections.Concurrent;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Platform.Analytics;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Network;
using Fieldmark.Game.Trading.Page;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

public class TabJourneys
{
    [Fact]
    public void A_page_that_was_drawn_ahead_comes_in_with_all_its_cards()
    {
        // By a clock that stands still no picture is late, however busy the machine is.
        using var game = TestGame.AtHome(Player.Rich, timeProvider: new FakeTimeProvider(JumpingClock.Midweek));
        WaitUntilDrawnAhead(game);
        // The market has its data although nobody has opened it yet.
        Assert.NotNull(game.Runtime.Scenes.FindAll<TradingScreenViewModel>().Single().Model);

        game.Tap("Cards");
        // The largest number of cards seen in any of the 30 frames. Without it, frames that show
        // no cards would satisfy the check for missing pictures.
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
    public void The_wheel_turns_a_page_over_the_tab_that_was_pressed_but_not_behind_a_popup()
    {
        using var game = TestGame.AtHome(Player.Rich);
        foreach (var tab in (string[])["Store", "Market", "Cards"])
        {
            game.Tap(tab);
            game.Settle();
            // The list must be at rest at the top before the wheel turns, as && checks first. A
            // turn that has no effect yet leaves the offset at 0 and is simply tried again.
            game.StepUntil(() => Offset() == 0 && Turn(tab) > 100, $"The list of {tab}");
        }
        game.OpenTab("Transfer");
        game.Tap("Set aside");
        // The wheel turns over the popup; once that is closed, the page behind it must still be at
        // the top.
        game.Scroll(game.PlaceOf("List it"), 3);
        game.Key("Escape");
        game.Step(0.5);
        Assert.Equal(0, Offset());

        // The furthest offset among the lists in view, so it is 0 only when none of them is
        // scrolled down.
        double Offset() => game.Seen<ScrollView>().Max(list => list.OffsetOf(Axis.Vertical));

        double Turn(string over)
        {
            game.Scroll(game.PlaceOf(over), 3);
            game.Step(0.5);
            return Offset();
        }
    }

    [Fact]
    public void What_is_drawn_ahead_is_neither_heard_nor_reported_and_waits_while_the_player_is_in_a_popup()
    {
        using var folder = new TemporaryFolder();
        // Calls are noted by the gate while the test reads them, hence a collection that bears
        // several threads.
        ConcurrentQueue<string> calls = [];
        Gate gate = null!;
        // The gate stands between the client and the real port. It can be made only here, where
        // that port is known, and is set by the time Play returns.
        using var game = TestGame.Play(
            folder.Path, player: Player.Rich, way: address => address with { GrpcPort = (gate = new(address.GrpcPort)).Port });
        using var _ = gate;
        // Returning null lets the call through, so the gate only writes down its path.
        gate.Fail(call =>
        {
            calls.Enqueue(call.Path);
            return null;
        });
        game.GoHome();

        game.Tap(new SKPoint(988, 83));
        game.StepUntil(() => game.Shows("Settings"));
        // 300 frames give the preparation ample opportunity to start behind the settings.
        for (var frame = 0; frame < 300; frame++)
        {
            game.Step();
            Assert.False(IsDrawingAhead(game));
        }
        game.Key("Escape");
        game.Settle();

        // Taken before the calls are cleared, because counting steps the game and may let calls of
        // its own through.
        var events = Events();
        List<string> heard = [];
        game.Runtime.Sounds.Posted += (sound, _) => heard.Add(sound.Name);
        calls.Clear();
        WaitUntilDrawnAhead(game);
        Assert.Empty(heard);
        Assert.Empty(calls);
        Assert.Equal(events, Events());

        int Events()
        {
            // Events reach the file with the saves, so these must be finished before its lines are
            // counted. Each line is one event.
            game.StepUntil(() => game.Runtime.Saves.AreDone);
            return File.ReadAllLines(folder[Path.Join("client", EventFile.FileName)]).Length;
        }
    }

    [Fact]
    public void Nothing_is_drawn_ahead_while_the_player_turns_the_wheel()
    {
        using var game = TestGame.AtHome();
        for (var frame = 0; frame < 60; frame++)
        {
            // Even a turn of a tenth has to hold the preparation back, as the page would stutter
            // under the player's hand.
            game.Scroll(new(540, 900), 0.1f);
            Assert.False(IsDrawingAhead(game));
        }
    }

    [Fact]
    public void Nothing_is_drawn_ahead_while_a_list_glides_or_a_page_explains_itself()
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.Tap("Market");
        game.Settle();
        // The help is opened only when the page has its data, so that what holds the preparation
        // back is the popup and not a page still loading.
        game.See<TradingScreenViewModel>(page => page.Model != null);
        game.Tap(game.See<Button>(button => button.Object.Name == "Buying help"));
        game.See("OK");
        for (var frame = 0; frame < 60; frame++)
        {
            Assert.False(IsDrawingAhead(game));
            game.Step();
        }
        game.Tap("OK");

        game.Tap("Cards");
        game.Settle();
        // The list needs a long way to go, or it would reach its end and stop before enough frames
        // have passed.
        var list = game.See<CardCollectionCardRowContainerViewModel>(list => list.EndOf(Axis.Vertical) > 5000);
        // 800 units in a tenth of a second is a flick, after which the list glides on by itself.
        game.Drag(new SKPoint(540, 1500), new SKPoint(540, 700), 0.1);
        var frames = 0;
        for (game.Step(); list.IsGliding; game.Step())
        {
            Assert.False(IsDrawingAhead(game));
            frames++;
        }
        // Proves that the loop really watched a glide; with a list at rest it would end at once
        // and have checked nothing.
        Assert.True(frames > 60, $"The list came to rest after {frames} frames.");
    }

    [Fact]
    public void Pages_are_drawn_ahead_also_when_their_pictures_never_come()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var game = TestGame.AtHome(timeProvider: clock, replace: services => services.Intercept<IBaseAssetLoaderService<AssetType>>(
            (name, answer) => name == "GetTexture" ? Observable.Never<SKImage>() : answer));
        game.StepUntil(() =>
        {
            // The fake clock moves only when told to. Each check adds a tenth of a second, so the
            // game can stop waiting for pictures that never come.
            clock.Advance(TimeSpan.FromSeconds(0.1));
            return !game.Runtime.Scenes.FindAll<DrawnAhead>().Any();
        }, "The end of what is drawn ahead");
    }

    [Fact]
    public void Pages_slide_at_once_tell_only_where_they_arrive_and_the_back_key_walks_back_through_them()
    {
        using var game = TestGame.AtHome();
        // Gets the current tab on subscribing, so Home is the first entry and the next arrival
        // makes two.
        var arrivals = new List<FrontendTab?>();
        using var following = game.Get<IFrontendService>().OnTabChanged.Subscribe(arrivals.Add);
        var strip = game.See<FrontendScreenViewModel>().Object.Find("Strip")!;
        var before = strip.Corner.X;

        game.Tap("Cards");
        game.Step(0.1);
        // A tenth of a second after the tap the strip has already moved, so the slide doesn't wait
        // for the page.
        Assert.True(strip.Corner.X > before);
        // Pressed while the slide to the cards is still going on. That tab is therefore not
        // reported on the way out, yet the back key stops there later.
        game.Tap("Market");
        game.StepUntil(() => arrivals.Count == 2);
        // Once the slide is over, just the page arrived at may remain active.
        game.StepUntil(() => strip.Children.Count(page => page.Find("Seen")!.Active) == 1);

        foreach (var count in (int[])[3, 4])
        {
            game.Key("Escape");
            game.StepUntil(() => arrivals.Count == count);
        }
        // At home there is nothing left to go back to: the game stays there and reports no further
        // arrival.
        game.Key("Escape");
        game.Step(1);
        Assert.True(game.IsHome);
        Assert.Equal([FrontendTab.Home, FrontendTab.Trading, FrontendTab.Cards, FrontendTab.Home], arrivals);
    }

    static bool IsDrawingAhead(TestGame game) => game.Runtime.Scenes.FindAll<DrawnAhead>().Any(ahead => ahead.IsLive);

    /// <summary>The three other pages and the opening of a pack.</summary>
    static void WaitUntilDrawnAhead(TestGame game) =>
        game.StepUntil(() => !game.Runtime.Scenes.FindAll<DrawnAhead>().Any(), "The end of what is drawn ahead");
}

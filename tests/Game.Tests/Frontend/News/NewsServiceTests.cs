/*
 * Feeds the news service with scripted messages and a scripted clock, and checks both what it
 * lists and what it offers. The game data is loaded and the store popup's stage completed before
 * the subscription, and from then on each change of the next unread item is recorded in order,
 * beginning with null while there is no news.
 */
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Tests.PlayerState;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.WellKnownTypes;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend.News;

/// <summary>Which news there is, and which is offered next.</summary>
public sealed class NewsServiceTests
{
    [Fact]
    public void Each_item_is_offered_once_when_its_time_has_come()
    {
        using var scripted = new ScriptedGame();
        var game = scripted.Game;
        var news = game.Get<INewsService>();
        var offered = new List<string?>();
        game.First(game.Get<ILocalGameDataService>().Load());
        game.First(game.Get<IFtueService>().FtueStagesCompleted);
        game.Get<IFtueService>().CompleteFtueStage(FtueStages.UnlockedStorePopup);
        news.NextUnreadItem.Subscribe(item => offered.Add(item?.ItemId));
        var message = new WatchResponse
        {
            NewsItems = { Item("late", -1, 300), Item("soon", -1, 200), Item("summer", 90, 100), Item("..", -1, 1) },
        };

        scripted.Tell(message);
        scripted.Tell(message);
        // The item named \"..\" is within its time too and is still left out. The others are
        // sorted by expiry, 200 days before 300, and hearing the same message twice doubles
        // nothing.
        Assert.Equal(["soon", "late"], Current());
        for (var day = 0; day < 91; day++)
            scripted.Pass(TimeSpan.FromDays(1));
        // On day 91 summer is visible, from 90 until 100, and goes to the front because it expires
        // first.
        Assert.Equal(["summer", "soon", "late"], Current());
        foreach (var id in new[] { "soon", "summer", "late" })
            news.MarkAsRead(id);

        Assert.Equal([null, "soon", "summer", "late", null], offered);

        IEnumerable<string> Current() => news.Now(service => service.CurrentNews).Select(item => item.ItemId);

        WatchResponse.Types.NewsItem Item(string id, int from, int until) =>
            new() { ItemId = id, VisibleFrom = Day(from), ExpiresAt = Day(until) };

        Timestamp Day(int day) => scripted.Clock.GetUtcNow().AddDays(day).ToTimestamp();
    }
}

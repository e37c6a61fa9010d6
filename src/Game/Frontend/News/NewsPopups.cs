/*
 * Holds the names and routes of the news list and of a single item, and builds a scene for each
 * from its loader. RouteOf fills in the item route's id, which NewsItemPopupLocationLoader reads
 * as the parameter "id".
 */
using Fieldmark.Client.PlayerState.News;

namespace Fieldmark.Game.Frontend.News;

/// <summary>The list of the news, and one item of it.</summary>
static class NewsPopups
{
    public const string ListName = "News", ListRoute = "/frontend/news";
    public const string ItemName = "NewsItem", ItemRoute = "/frontend/news/:id";

    /// <summary>
    /// Escaped so that an id stays one segment: "a/b" becomes /frontend/news/a%2Fb.
    /// </summary>
    public static string RouteOf(string itemId) => $"{ListRoute}/{Uri.EscapeDataString(itemId)}";

    public static SceneObject BuildList() => new NewsPopupLocationLoader { ViewModel = new() }.AsScene(ListName);

    public static SceneObject BuildItem() =>
        new NewsItemPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(ItemName);

    [TestScene("news")]
    static SceneObject TryList()
    {
        // The last headline has tags in it to show that they appear as written. The texts serve as
        // ids too.
        string[] headlines = ["The Lantern Cup starts on Friday", "Brackwater joins the league", "<b>Season 3</b> has begun"];
        var news = headlines.Select(text => new NewsItem(text, text, "", default, default));
        return Page(new NewsPopupViewModel { Model = new(new NewsHeadlineItemContainerModel(news, static _ => { })) });
    }

    [TestScene("news-item")]
    static SceneObject TryItem() => Page(new NewsItemPopupViewModel
    {
        Model = new(
            "lantern", "The Lantern Cup", "Six weeks, one league, and every Monday a new start. The best three of each league move up.",
            Countdown.Until(DateTime.UtcNow.AddDays(2.3))),
    });
}

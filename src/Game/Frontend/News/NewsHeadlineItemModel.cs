using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.News;

/// <summary>A headline, and the way to its item.</summary>
public sealed record NewsHeadlineItemModel(string Headline, Action OnPressed);

/// <summary>The headlines, the one that expires first at the top.</summary>
public sealed class NewsHeadlineItemContainerModel : BaseContainerModel<NewsHeadlineItemModel>
{
    /// <param name="onPressed">Takes the id of the item.</param>
    public NewsHeadlineItemContainerModel(IEnumerable<NewsItem> news, Action<string> onPressed) =>
        Models = [.. news.Select(item => new NewsHeadlineItemModel(item.Heading, () => onPressed(item.ItemId)))];
}

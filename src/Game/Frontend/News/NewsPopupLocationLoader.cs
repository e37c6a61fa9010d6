/*
 * Makes a new model from each list that CurrentNews brings, so the popup follows the news while it
 * is open. A pressed headline passes its id to RouteOf, and the resulting address is opened as a
 * dialogue.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.News;

namespace Fieldmark.Game.Frontend.News;

/// <summary>Lists the news that can be read now.</summary>
public sealed class NewsPopupLocationLoader : BaseScreenLocationLoader<NewsPopupViewModel, NewsPopupModel>
{
    INewsService _newsService = null!;

    void Initialise(INewsService newsService) => _newsService = newsService;

    protected override Task<IObservable<NewsPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_newsService.CurrentNews.Select(news =>
            new NewsPopupModel(new NewsHeadlineItemContainerModel(news, id => OpenDialog(NewsPopups.RouteOf(id))))));
}

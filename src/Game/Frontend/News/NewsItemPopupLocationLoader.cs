using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.News;

namespace Fieldmark.Game.Frontend.News;

/// <summary>Shows the item that the address names. It counts as read when the popup goes, in whatever way.</summary>
public sealed class NewsItemPopupLocationLoader : BaseScreenLocationLoader<NewsItemPopupViewModel, NewsItemPopupModel>
{
    INewsService _newsService = null!;

    void Initialise(INewsService newsService) => _newsService = newsService;

    protected override Task<IObservable<NewsItemPopupModel>?> CreateModel(Parameters? parameters) =>
        Task.FromResult<IObservable<NewsItemPopupModel>?>(_newsService.GetNewsItem(parameters?.GetParam<string>("id") ?? "")
            .Select(item => item ?? throw new ExpiredDataException("item"))
            .Select(item => new NewsItemPopupModel(item.ItemId, item.Heading, item.Body, Countdown.Until(item.ExpiresAt))));

    public override void OnFocusLost()
    {
        if (ViewModel.Model is { } shown)
            _newsService.MarkAsRead(shown.ItemId);
    }
}

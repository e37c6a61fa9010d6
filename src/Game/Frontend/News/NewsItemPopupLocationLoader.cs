using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.News;

namespace Fieldmark.Game.Frontend.News;

/// <summary>
/// Shows the item that the address names. It counts as read when the popup goes, in whatever way. One that bears the id of an offer
/// announces it, and leads to it for as long as the store has it.
/// </summary>
public sealed class NewsItemPopupLocationLoader : BaseScreenLocationLoader<NewsItemPopupViewModel, NewsItemPopupModel>
{
    INewsService _newsService = null!;
    IFrontendService _frontend = null!;

    void Initialise(INewsService newsService, IFrontendService frontend) => (_newsService, _frontend) = (newsService, frontend);

    protected override Task<IObservable<NewsItemPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_newsService.GetNewsItem(parameters?.GetParam<string>("id") ?? "")
            .Select(item => item ?? throw new ExpiredDataException("item"))
            .CombineLatest(_frontend.OnStoreItemsChanged, (item, offers) =>
                new NewsItemPopupModel(item.ItemId, item.Heading, item.Body, Countdown.Until(item.ExpiresAt))
                {
                    OnOfferPressed = offers?.Any(offer => offer.Id == item.ItemId) == true ? GoToStore : null,
                }));

    void GoToStore()
    {
        if (IsInFront)
            NavigationService.GoToOffers();
    }

    public override void OnFocusLost()
    {
        if (ViewModel.Model is { } shown)
            _newsService.MarkAsRead(shown.ItemId);
    }
}

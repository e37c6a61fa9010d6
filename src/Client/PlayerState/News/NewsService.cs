using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;

namespace Fieldmark.Client.PlayerState.News;

/// <summary>Sorts the news by this device's clock and by what it has shown, and wakes when another item is due.</summary>
public sealed class NewsService : INewsService, IDisposable
{
    readonly BehaviorSubject<IReadOnlyList<NewsItem>> _currentNews = new([]);
    readonly BehaviorSubject<NewsItem?> _nextUnreadItem = new(null);
    readonly SerialDisposable _wakeUp = new();
    readonly CompositeDisposable _disposables = [];
    IReadOnlyCollection<string> _readItems = [];
    NewsItem[] _items = [];
    IFrontendService _frontendService = null!;
    ILocalGameDataService _localGameData = null!;
    Runtime _runtime = null!;

    void Initialise(
        IFrontendService frontendService, ILocalGameDataService localGameData, INetworkTimeService networkTime, Runtime runtime)
    {
        (_frontendService, _localGameData, _runtime) = (frontendService, localGameData, runtime);
        _disposables.Add(_wakeUp);
        _disposables.Add(localGameData.OnChanged.CombineLatest(frontendService.OnNewsItemsChanged).Subscribe(now =>
        {
            // Not one more than the record holds: it begins anew with an account that was deleted.
            _readItems = now.First?.ReadNewsItems ?? [];
            _items = [.. (now.Second?.Values ?? []).Where(HasAddress).OrderBy(item => item.ExpiresAt)];
            Update();
        }));
        _disposables.Add(networkTime.TimeSynced.Subscribe(_ => Update()));
    }

    public IObservable<IReadOnlyList<NewsItem>> CurrentNews => _currentNews;

    public IObservable<NewsItem?> NextUnreadItem => _nextUnreadItem;

    public void MarkAsRead(string id) => _localGameData.ReadNews(id);

    public IObservable<NewsItem?> GetNewsItem(string id) =>
        _frontendService.OnNewsItemsChanged.Select(items => items?.GetValueOrDefault(id)).DistinctUntilChanged();

    public void Dispose() => _disposables.Dispose();

    /// <summary>An id becomes a part of an address. These are no names there, whatever is done to them.</summary>
    static bool HasAddress(NewsItem item) => item.ItemId is not ("" or "." or "..");

    void Update()
    {
        var now = _runtime.TimeProvider.GetUtcNow().UtcDateTime;
        var wait = _items.Where(item => item.VisibleFrom > now).Min(item => (TimeSpan?)(item.VisibleFrom - now));
        _wakeUp.Disposable = _runtime.LookAgainAfter(wait, Update);

        // Every message of the backend repeats the news, so only what differs is told.
        NewsItem[] visible = [.. _items.Where(item => item.VisibleFrom <= now)];
        if (!visible.SequenceEqual(_currentNews.Value))
            _currentNews.OnNext(visible);
        var unread = visible.Where(item => !_readItems.Contains(item.ItemId)).ToList();
        var offered = _nextUnreadItem.Value?.ItemId;
        var next = unread.Find(item => item.ItemId == offered) ?? unread.FirstOrDefault();
        if (next?.ItemId != offered)
            _nextUnreadItem.OnNext(next);
    }
}

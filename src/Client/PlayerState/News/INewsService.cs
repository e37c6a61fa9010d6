namespace Fieldmark.Client.PlayerState.News;

/// <summary>The news, and which of them this device has shown. Every stream yields at once.</summary>
public interface INewsService
{
    /// <summary>Those whose time has come, the one that expires first at the front.</summary>
    IObservable<IReadOnlyList<NewsItem>> CurrentNews { get; }

    /// <summary>Stays the same until it is read or gone; null when all are read.</summary>
    IObservable<NewsItem?> NextUnreadItem { get; }

    void MarkAsRead(string id);

    /// <summary>Null while there is no such item.</summary>
    IObservable<NewsItem?> GetNewsItem(string id);
}

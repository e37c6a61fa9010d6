/*
 * Apply takes a message apart and gives each part to Update, which publishes it through the
 * matching subject and contains its failure. Store, challenge events and competitions depend on
 * the clock as well, so their last contents are kept in fields and worked out again by their own
 * Apply methods on a new message, a time sync or a timer. Those methods use Await to set the timer
 * for the next change. FollowNeighbours connects the other triggers: tutorial progress, which
 * releases held news, and the shop's products. Choose picks the current event and schedules its
 * notifications on the way.
 */
using System.Reactive.Disposables;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Client.PlayerState.Tutorial;
using Games.Corvane.TesselMobilePresentation.V1;

namespace Fieldmark.Client.PlayerState;

/// <content>
/// Turns messages into values. A message holds the parts that changed; whatever can't be read in one of them is logged and left out, and
/// everything else counts. What depends on the time is derived again when that changes something.
/// </content>
public sealed partial class FrontendService
{
    /// <summary>
    /// One timer for each thing that depends on time. Assigning to a SerialDisposable disposes what
    /// it held, so a new wait replaces the old one and they don't pile up.
    /// </summary>
    readonly SerialDisposable _storeTimer = new(), _challengeEventTimer = new(), _competitionTimer = new();
    /// <summary>
    /// Null until the purchaser has yielded; store items are built with whatever is here at that
    /// moment and built again when it changes.
    /// </summary>
    IReadOnlyDictionary<string, PlatformProduct>? _products;
    WatchResponse.Types.Store? _store;
    IReadOnlyList<ChallengeEventData>? _challengeEvents;
    IReadOnlyList<CompetitionStatus>? _competitions;
    /// <summary>
    /// News of the latest message that hasn't been published yet; null once it has been handed to
    /// ApplyNews.
    /// </summary>
    IEnumerable<WatchResponse.Types.NewsItem>? _heldNews;
    bool _eventNotificationsEnabled, _newsPopupsEnabled;

    /// <summary>
    /// Subscribes at once, and a stream that replays its value calls back before this returns, so
    /// the purchaser, the network time and the other services must be set beforehand.
    /// </summary>
    void FollowNeighbours(IFtueService ftueService)
    {
        foreach (var timer in new[] { _storeTimer, _challengeEventTimer, _competitionTimer })
            _disposables.Add(timer);
        // The notification flag is read by Choose when it next runs, while the news flag takes
        // effect straight away through ReleaseNews.
        _disposables.Add(ftueService.FtueStagesCompleted.Subscribe(stages =>
        {
            _eventNotificationsEnabled = stages.Contains(FtueStages.AcademyCompleted);
            _newsPopupsEnabled = stages.Contains(FtueStages.UnlockedStorePopup);
            ReleaseNews();
        }));
        _disposables.Add(_purchaser.Products.Subscribe(products =>
        {
            _products = products;
            ApplyStoreItems();
        }));
        // A sync can move the network time, so whatever was derived from it is worked out again.
        // Each method returns early while its part has not arrived.
        _disposables.Add(_networkTime.TimeSynced.Subscribe(_ =>
        {
            ApplyStoreItems();
            ApplyChallengeEvent();
            ApplyCompetitionStatus();
        }));
    }

    /// <summary>
    /// The lambdas are static and capture nothing, which is why Update hands them the service.
    /// Where a part is converted without Read, one bad entry costs the whole part and its previous
    /// value stays.
    /// </summary>
    void Apply(WatchResponse message)
    {
        Update(null, null, message.Store, static (service, part) => service.ApplyStore(part));
        Update("Applying card release tiers...", "Card release tiers applied...", message.CardReleasePricing, static (service, part) =>
            service._cardTierPricing.OnNext(CardReleaseTierPricing.From(part)));
        Update("Applying active sell orders...", "Active sell orders applied...", message.ActiveSellOrders, static (service, part) =>
            service._activeSellOrderData.OnNext(new(service.Read(part.Orders, ActiveSellOrder.From))));
        Update("Applying transfer list...", "Transfer list applied...", message.TransferList, static (service, part) =>
            service._transferList.OnNext(new([.. part.Entries.Select(entry => new TransferEntry(entry.CardInstanceId))])));
        // Decks of all seasons end up in one flat list. Ids repeat between seasons, so each deck
        // carries its season number to stay distinguishable.
        Update("Applying decks...", "Decks applied", message.Decks, static (service, part) => service._decks.OnNext(
        [
            .. part.SeasonDecks.Values.SelectMany(season => season.Decks)
                .Select(deck => new Deck(deck.Key, [.. deck.Value.Cards], deck.Value.Season)),
        ]));
        Update("Applying profile...", "Profile applied", message.Profile, static (service, part) =>
            service._profile.OnNext(PlayerProfile.From(part)));
        Update("Applying free pack...", "Free pack applied", message.FreePackStatus, static (service, part) =>
            service._freePackTime.OnNext(part.OpenableFrom.Required()));
        Update("Applying ad pack...", "Ad pack applied", message.AdPackStatus, static (service, part) =>
        {
            // It is handed on as it came, so a senseless time has to be found here.
            _ = part.OpenableFrom?.ToDateTime();
            // The message itself is published, and only after the conversion above went through. A
            // missing time passes, since there is nothing to convert.
            service._adPackStatus.OnNext(part);
        });
        // A challenge that can't be read is left out alone, but a failure on the replacement time
        // drops the whole part.
        Update("Applying Challenges", "Challenges Applied", message.Challenges, static (service, part) => service._challenges.OnNext(new(
            part.ReplacementsRemaining, part.NextReplacementAvailableAt.Required(),
            service.Read(part.Challenges_, ChallengeInstance.From))));
        // The type is cast by number, so both enums must keep the same values. An unknown number
        // throws nothing and becomes a value without a name.
        Update("Applying Cosmetics", "Cosmetics Applied", message.Cosmetics, static (service, part) =>
            service._cosmetics.OnNext(
                new([.. part.States.Select(state => new CosmeticState(state.Id, (CosmeticType)state.Type, state.Equipped))])));
        Update("Applying wallet...", "Wallet applied", message.Wallet, static (service, part) =>
            service._wallet.OnNext(part.Wallet_.ToDictionary()));
        Update(null, "Printing Summary Applied", message.Printing, static (service, part) =>
            service._printingSummary.OnNext(PrintingSummary.From(part)));
        Update(null, "Academy Applied", message.Academy, static (service, part) => service.ApplyAcademy(part));
        Update("Applying account connections...", "Account connections applied...", message.AccountConnections, static (service, part) =>
            service._accountConnections.OnNext([.. part.InfoLinks]));
        // Messages carry all news or none at all; only whoever is far enough in the tutorial gets to see them.
        _heldNews = message.NewsItems;
        // Each message overwrites the held news, so if the tutorial opens news later, the latest
        // message is what gets shown.
        ReleaseNews();
        // Sorted by ascending season number, after dropping entries that carry the invalid one.
        Update("Applying seasons...", "Seasons applied", message.Seasons, static (service, part) => service._seasons.OnNext(
            [.. service.Read(part.Seasons_, Season.From).Where(season => season.SeasonNumber != SeasonsService.InvalidSeason)
                .OrderBy(season => season.SeasonNumber)]));
        Update("Applying collection status...", "Collection status applied", message.CardCollection, static (service, part) =>
            service._cardCollectionStatus.OnNext(
                [.. part.Seasons.Select(season => new SeasonCardCollection(season.Season, season.Points, season.Level))]));
        // The lock status travels inside the competition part but is applied on its own, so a
        // failure here doesn't keep the competitions below from being applied.
        Update(null, "Competitive Lock Status Applied", message.CompetitionEvents?.LockStatus, static (service, part) =>
            service._competitiveLockStatus.OnNext(new(part.MatchesPlayed, part.MatchesRequired)));
        // The whole list is kept, not just the chosen event, so that the timer can move on to the
        // next one without a new message.
        Update(null, null, message.ChallengeEvents, static (service, part) =>
        {
            service._challengeEvents = service.Read(part.Events, item => ChallengeEventData.From(item, service._logger));
            service.ApplyChallengeEvent();
        });
        Update(null, null, message.CompetitionEvents, static (service, part) =>
        {
            service._competitions = service.Read(part.Events, CompetitionStatus.From);
            service.ApplyCompetitionStatus();
        });
    }

    /// <summary>Takes over one part, if it is there. One that fails must not keep the others from being heard.</summary>
    /// <param name="begins">What the log says before, and <paramref name="ends"/> after; nothing for what tells of itself.</param>
    void Update<T>(string? begins, string? ends, T? part, Action<FrontendService, T> apply) where T : class
    {
        // A missing part means no change, so the subject keeps its last value.
        if (part == null)
            return;
        if (begins != null)
            _logger.Info(begins);
        // The closing log line stands inside the try, so it appears only when the part was
        // applied.
        try
        {
            apply(this, part);
            if (ends != null)
                _logger.Info(ends);
        }
        catch (Exception e)
        {
            _logger.Error($"{typeof(T).Name} can't be applied: {e}");
        }
    }

    /// <summary>Leaves out the items that can't be read, and says so.</summary>
    TRecord[] Read<TMessage, TRecord>(IEnumerable<TMessage> messages, Func<TMessage, TRecord> read)
    {
        var records = new List<TRecord>();
        foreach (var message in messages)
        {
            try
            {
                // Only these two kinds of exception cost a single item. Any other leaves Read, and
                // within Update it drops the whole part.
                records.Add(read(message));
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException)
            {
                _logger.Error($"{typeof(TMessage).Name} left out: {e.Message}");
            }
        }
        return [.. records];
    }

    void ApplyStore(WatchResponse.Types.Store store)
    {
        // Stored before the product ids are set below: when products arrive, their subscription
        // builds the items from this field and must find the new store.
        _store = store;
        ApplyStoreItems();
        _storeCategories.OnNext([.. store.Categories.OrderBy(category => category.Order).Select(category =>
            new StoreCategoriesData(category.Id, category.Title, category.Subtitle, category.Image, category.Order, category.ItemsStyle))]);
        // Items without a cost or an external id give an empty string and are dropped. Duplicates
        // go and the order is fixed, so \"b\", \"a\", \"b\", \"\" becomes \"a\", \"b\" and the
        // same set always looks the same.
        _purchaser.SetProductIds(
            [.. store.Items.Select(item => item.Cost?.ExternalStoreItemId ?? "").Where(id => id.Length > 0).Distinct()
                .Order(StringComparer.Ordinal)]);
        _logger.Info("Store Categories Applied");
        _logger.Info("Applying missing currency items...");
        _currencyUpsellItems.OnNext(store.CurrencyUpsellItems.ToDictionary(upsell => upsell.Key, upsell =>
            new CurrencyUpsellItemData(
                [.. upsell.Value.Items.Select(item => new CurrencyUpsellItem(item.StoreItemId, item.CurrencyMax))])));
        _logger.Info("Currency upsell items applied");
    }

    /// <summary>Shows the offers that are on now, and looks again when the next one begins or ends.</summary>
    void ApplyStoreItems()
    {
        if (_store == null)
            return;
        _logger.Info("Applying Store Items");
        var now = _networkTime.Date;
        // Schedules are read first, for hidden items too, because the next change may be the start
        // of an offer that isn't shown yet.
        var items = Read(_store.Items, item => (Item: item, Schedule: Schedule.From(item.Schedule)));
        // With one offer ending in 60 minutes and another starting in 30, the timer is set for 30.
        // It is set before publishing, so a subscriber that throws can't prevent the next look.
        Await(_storeTimer, items.Min(item => item.Schedule.NextChange(now)), ApplyStoreItems);
        _storeItems.OnNext(Read(
            items.Where(item => !item.Schedule.StartsAfter(now) && !item.Schedule.HasEnded(now)),
            item => StoreItemData.From(item.Item, _products, _logger)));
        _logger.Info("Store Items Applied");
    }

    void ApplyAcademy(WatchResponse.Types.Academy academy)
    {
        AcademyStage[] stages = [.. academy.Stages.Select(stage => new AcademyStage(stage.Id, stage.Complete))];
        AcademyStagesChanged.OnNext(stages);
        // Null when no stage has the id that the backend names as next.
        _nextAcademyStage.OnNext(stages.FirstOrDefault(stage => stage.Id == academy.NextStageId));
    }

    void ReleaseNews()
    {
        // Called both on a new message and on tutorial progress, since either the news or the
        // permission may come first.
        if (!_newsPopupsEnabled || _heldNews is not { } news)
            return;
        // Cleared before it is applied, so later tutorial progress doesn't publish the same news
        // again.
        _heldNews = null;
        Update("Applying news...", "News applied...", news, static (service, part) => service.ApplyNews(part));
    }

    void ApplyNews(IEnumerable<WatchResponse.Types.NewsItem> items)
    {
        // The first of two items with the same id wins and the second is logged. The finished
        // dictionary replaces the earlier news as a whole.
        var news = new Dictionary<string, NewsItem>();
        foreach (var item in Read(items, item =>
            new NewsItem(item.ItemId, item.Heading, item.Body, item.VisibleFrom.Required(), item.ExpiresAt.Required())))
            if (!news.TryAdd(item.ItemId, item))
                _logger.Error($"There are two news items \"{item.ItemId}\".");
        _newsItems.OnNext(news);
    }

    void ApplyChallengeEvent()
    {
        if (_challengeEvents == null)
            return;
        // Choosing also schedules notifications, so this is more than a lookup.
        var chosen = Choose(
            _challengeEvents, item => item.Schedule, LocalNotificationType.SeasonPassNew, LocalNotificationType.SeasonPassLastDay);
        // Set even when nothing was chosen, which replaces a wait left over from an earlier event.
        Await(_challengeEventTimer, chosen?.Schedule?.NextChange(_networkTime.Date), ApplyChallengeEvent);
        _logger.Info($"Applying Event Challenge: {chosen?.EventId ?? "No valid events"}");
        // Null is published too, and tells subscribers that no pass is left.
        _challengeEvent.OnNext(chosen);
        if (chosen != null)
            _logger.Info("Event Challenge Applied");
    }

    /// <summary>When no competition is left, the last one stays: its table can still be looked at.</summary>
    void ApplyCompetitionStatus()
    {
        // With nothing to choose, this returns before the timer and the subject are touched,
        // unlike ApplyChallengeEvent, which publishes null.
        if (_competitions == null
            || Choose(
                _competitions, item => item.Schedule, LocalNotificationType.CompetitionNew,
                LocalNotificationType.CompetitionLastDay) is not { } chosen)
            return;
        Await(_competitionTimer, chosen.Schedule.NextChange(_networkTime.Date), ApplyCompetitionStatus);
        _competitionStatus.OnNext(chosen);
        _logger.Info("Competition Status Applied");
    }

    /// <summary>
    /// The one that ends first of those that have not ended. Reminds the player of its last day, and of the start of the next one.
    /// </summary>
    T? Choose<T>(
        IEnumerable<T> items, Func<T, Schedule?> scheduleOf, LocalNotificationType start, LocalNotificationType lastDay) where T : class
    {
        var now = _networkTime.Date;
        // An item without a schedule never counts as ended and sorts last, as its end is taken as
        // the greatest date. Items ending in 12 days, in 5 days and without an end come out as 5,
        // 12, none. Equal ends are ordered by start. The first may still lie in the future.
        T[] valid =
        [
            .. items.Where(item => scheduleOf(item)?.HasEnded(now) != true)
                .OrderBy(item => scheduleOf(item)?.EndTime ?? DateTime.MaxValue)
                .ThenBy(item => scheduleOf(item)?.StartTime ?? DateTime.MaxValue),
        ];
        if (_eventNotificationsEnabled)
        {
            // Takes the first in that order that hasn't begun, which need not be the chosen one:
            // while one event runs, this announces the one after it.
            if (valid.Select(scheduleOf).FirstOrDefault(schedule => schedule?.StartsAfter(now) == true) is { StartTime: { } next })
                _ = _notifications.ScheduleNotification(start, ToLocalTime(next), null);
            // The eve is the end in local time minus one day, compared with the device's clock
            // because the notification is set in local time. An end on Friday at 18:00 gives
            // Thursday at 18:00; from that moment on nothing is scheduled or cancelled.
            if (valid is [var first, ..] && scheduleOf(first)?.EndTime is { } end && ToLocalTime(end).AddDays(-1) is var eve
                && eve > _runtime.TimeProvider.GetLocalNow().DateTime)
                RemindOfLastDay(lastDay, eve);
        }
        return valid.FirstOrDefault();
    }

    /// <summary>Unlike the news of a start, a last day that went by unseen is no longer worth telling.</summary>
    void RemindOfLastDay(LocalNotificationType type, DateTime localTime)
    {
        // Choose runs again on messages, syncs and timers, so the earlier reminder is cancelled
        // first; if the end has moved, the new time takes its place.
        _notifications.CancelNotification(type);
        _ = _notifications.ScheduleNotification(type, localTime, null);
    }

    DateTime ToLocalTime(DateTime time) => _runtime.TimeProvider.ToLocalTime(time);

    /// <summary>
    /// Turns a point in network time into a delay from now. A null time gives a null delay, and the
    /// assignment still disposes the previous wait.
    /// </summary>
    void Await(SerialDisposable timer, DateTime? time, Action action) =>
        timer.Disposable = _runtime.LookAgainAfter(time - _networkTime.Date, action);
}

/*
 * Turns sign-ins, pauses, wallet changes and printed orders into lines of the EventFile, beside
 * the events that other code sends. Nothing goes through SendEvent or SetData until the debug
 * setting has arrived for the first time, which marks the service as initialised and begins the
 * following of sessions. FollowSessions joins player, wallet and pause into a Session and gives
 * Follow each change with the state before it. Orders take a path of their own to SendBasket, once
 * their cards are loaded. The subscriptions end together in Dispose.
 */
using System.Globalization;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Services;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Platform.Analytics;

/// <summary>
/// The one door for everything that is told about how the game is played. Sessions and printed orders it notices by itself.
/// </summary>
public sealed class AnalyticsService : IAnalyticsService, IDisposable
{
    /// <summary>
    /// Being a record, it is compared by its values, but an ordinary dictionary is compared by
    /// reference: a new wallet object counts as a change even with the same contents.
    /// </summary>
    readonly record struct Session(string PlayerId, IReadOnlyDictionary<string, int>? Wallet, bool IsPaused)
    {
        public bool IsOpen => PlayerId.Length > 0 && !IsPaused;
    }

    /// <summary>
    /// Goes from false to true once and never back; IsReadyFor drops whatever comes earlier.
    /// </summary>
    readonly BehaviorSubject<bool> _isInitialised = new(false);
    readonly CompositeDisposable _disposables = [];
    /// <summary>
    /// Properties that go with every event sent through SendEvent. SetData adds to them, and a key
    /// set again replaces its value.
    /// </summary>
    readonly JObject _global = [];
    EventFile _file = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;

    void Initialise(
        IProfileService profileService, IDebugService debugService, ICardDataService cardDataService, IFrontendService frontendService,
        EventFile file, IGameLogger logger, Runtime runtime, ICardPrintingService printingService)
    {
        (_file, _logger, _runtime) = (file, logger, runtime);
        _disposables.Add(debugService.IsDebugEnabledObservable.Subscribe(isDebug =>
        {
            _logger.InfoFormat("Initialising analytics service... Debug: '{0}'", isDebug);
            // What developers do is told apart from what players do.
            _global["project"] = isDebug ? "debug" : "game";
            // Read before the flag is raised, since it also decides below whether sessions are
            // followed; a later change of the debug setting must not subscribe a second time.
            var isFirst = !_isInitialised.Value;
            if (isFirst)
                _isInitialised.OnNext(true);
            // Comes after the flag, or IsReadyFor would drop it, and before FollowSessions, so
            // that it precedes the first session. It is sent again whenever the debug setting
            // changes.
            SendEvent("app_opened");
            if (isFirst)
                _disposables.Add(FollowSessions(profileService, frontendService));
        }));
        // An order whose status changes several times in a row is told once: the ids A, A, B give
        // two baskets. The cards are combined only when each has delivered a value.
        _disposables.Add(printingService.OnOrderStatusChanged
            .DistinctUntilChanged(order => order.OrderID)
            .Where(order => !string.IsNullOrEmpty(order.OrderID))
            // Once: the cards are told anew in every language.
            .SelectMany(order => order.CardIds.Keys.Select(cardDataService.GetCard).CombineLatest(cards => (order, cards)).Take(1))
            .Subscribe(next => SendBasket(next.order, next.cards)));
    }

    public void SendEvent(string eventName, params string[] properties)
    {
        // Names and values alternate, so an odd count means that one is missing. The whole event
        // is dropped, not just the last name.
        if (properties.Length % 2 != 0)
        {
            _logger.Error("Analytics service send event with mismatched number of properties");
            return;
        }
        _logger.Info($"Preparing analytic event: {eventName}");
        var all = new JObject();
        foreach (var pair in properties.Chunk(2))
        {
            _logger.Info($"Setting analytic property: {pair[0]}={pair[1]}");
            // Throws if a name is given twice, since JObject.Add refuses a duplicate.
            all.Add(pair[0], pair[1]);
        }
        SendEvent(eventName, all);
    }

    public void SendEvent(string eventName, JObject properties)
    {
        if (!IsReadyFor(eventName))
            return;
        _logger.Info($"Sending analytic event: {eventName}");
        _file.Write("analytics", eventName, _global, properties);
    }

    public void SetData(string key, string value)
    {
        if (!IsReadyFor(key))
            return;
        _logger.Info($"Setting analytic data: {key}={value}");
        _global[key] = value;
    }

    // Every event is on its way to the file when it is sent.
    public void ForceFlush() => _logger.Info("Force flushing analytics");

    public void Dispose() => _disposables.Dispose();

    [CheatAction("Analytics/Test Event")]
    static void SendTestEvent(IAnalyticsService analyticsService)
    {
        analyticsService.SendEvent("Test", "TestProperty", "TestPropertyValue");
        analyticsService.ForceFlush();
    }

    bool IsReadyFor(string what)
    {
        if (!_isInitialised.Value)
            _logger.Error($"The analytics platform is not initialised; {what} is dropped");
        return _isInitialised.Value;
    }

    /// <summary>
    /// A session lasts while the player is signed in and the game is not paused; each change of the wallet begins another one.
    /// </summary>
    IDisposable FollowSessions(IProfileService profileService, IFrontendService frontendService)
    {
        var last = new Session("", null, false);
        // Yields nothing until player, wallet and pause have each delivered a value; after that a
        // change in any one of them makes a new Session.
        return profileService.PlayerId
            .CombineLatest(
                frontendService.OnWalletChanged, _runtime.ObservePaused(), (id, wallet, isPaused) => new Session(id, wallet, isPaused))
            .DistinctUntilChanged()
            .Subscribe(next =>
            {
                var before = last;
                last = next;
                Follow(before, next);
            });
    }

    void Follow(Session before, Session now)
    {
        // Comes before DistinctId changes, so that the end of a session is still written under the
        // player who had it. The wallet is the one after the change.
        if (before.IsOpen)
            SendEvent("session_end", now.Wallet == null ? [] : new JObject { ["wallet"] = JObject.FromObject(now.Wallet) });
        // Asks for a different player, not for an open session: signing in while paused sends
        // "logged_in" at once and "session_start" only on resuming. A pause and return of the same
        // player sends "session_end" and "session_start" without another "logged_in".
        if (now.PlayerId.Length > 0 && now.PlayerId != before.PlayerId)
        {
            _logger.Info($"Analytics service user: '{now.PlayerId}'");
            _file.DistinctId = now.PlayerId;
            SendEvent("logged_in");
        }
        if (!now.IsOpen)
            return;
        // An empty wallet is left out here, whereas "session_end" leaves out only a null one.
        SendEvent("session_start", now.Wallet is { Count: > 0 } ? new JObject { ["wallet"] = JObject.FromObject(now.Wallet) } : []);
        // Goes straight to the file with no global properties, so this line carries only the time.
        _file.Write("analytics", "profile", [], new()
        {
            ["Last Session Start (UTC)"] = _runtime.TimeProvider.GetUtcNow().UtcDateTime
                .ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture),
        });
    }

    void SendBasket(OrderStatus order, IList<CardData?> cards)
    {
        // Adds up copies, not kinds: two cards of one tier, ordered 3 and 1 times, give that tier
        // 4. Cards that came back null are missing here but still stand in "cards_ordered".
        var tiers = cards.OfType<CardData>().GroupBy(card => card.Tier)
            .Select(tier => new JProperty($"{tier.Key}", tier.Sum(card => order.CardIds[card.Id])));
        SendEvent("printing_basket_overview", new JObject
        {
            ["printing_order_id"] = order.OrderID,
            ["cards_ordered"] = JObject.FromObject(order.CardIds),
            ["cards_ordered_tiers"] = new JObject(tiers),
            ["price"] = order.TrackingTotal,
            ["accessories_ordered"] = JObject.FromObject(order.Accessories),
            ["item_type"] = "Printing",
        });
    }
}

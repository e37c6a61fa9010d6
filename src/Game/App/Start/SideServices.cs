/*
 * Starts payment, the reminder to come back, attribution and adverts once the player is known.
 * Initialise stores the services and starts FollowPlay, which idles until SetUp has run Remind for
 * the first time. SetUp returns without waiting for the steps it hands to Try, which logs their
 * exceptions. It may be called again for a later start, because the serial disposables drop the
 * former subscription and timer.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform;
using Fieldmark.Client.Platform.Checkout;
using Fieldmark.Client.PlayerState.Services;
using Games.Corvane.TesselMobilePresentation.Advertising.V1;

namespace Fieldmark.Game.App.Start;

/// <summary>Sets up what the game can do without. Nobody waits for it, and what fails is only logged.</summary>
public sealed class SideServices : IDisposable
{
    static readonly TimeSpan LongAway = TimeSpan.FromDays(7), AskAgainAfter = TimeSpan.FromSeconds(30);

    readonly SerialDisposable _checkout = new(), _nextTry = new();
    /// <summary>
    /// Ends the wait in FollowPlay, which otherwise loops for as long as this object lives.
    /// </summary>
    readonly CancellationTokenSource _end = new();
    IConfigService _config = null!;
    IClusterProvider _clusters = null!;
    IPayPalService _payPal = null!;
    IAdvertisingApi _advertising = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    INotificationsService _notifications = null!;
    ISingularService _attribution = null!;
    IIronSourceService _adverts = null!;
    IDebugService _debug = null!;
    /// <summary>
    /// The local day for which the reminder was last set; null until the first SetUp, which keeps
    /// FollowPlay waiting.
    /// </summary>
    DateTime? _lastPlayed;

    void Initialise(
        IConfigService config, IClusterProvider clusters, IPayPalService payPal, IAdvertisingApi advertising, IGameLogger logger,
        Runtime runtime, INotificationsService notifications, ISingularService attribution, IIronSourceService adverts,
        IDebugService debug)
    {
        (_config, _clusters, _payPal, _advertising, _logger, _runtime) = (config, clusters, payPal, advertising, logger, runtime);
        (_notifications, _attribution, _adverts, _debug) = (notifications, attribution, adverts, debug);
        FollowPlay().RunOn();
    }

    public void SetUp(string playerId)
    {
        // A cluster without a name or without an entry in the configuration yields null, which
        // OfType drops, so payment is set up only with a config that was found. Each later match
        // initialises it again.
        FollowCheckout();
        Try(Remind);
        // Attribution comes first, and if it throws, the adverts are not tried in this start.
        Try(async () =>
        {
            _attribution.Initialise(playerId);
            await SetUpAdverts(playerId);
        });
    }

    public void Dispose()
    {
        _checkout.Dispose();
        _nextTry.Dispose();
        _end.Cancel();
    }

    /// <summary>
    /// Being async void, it must catch everything here, since no caller holds a task that could
    /// carry the exception. The step runs on the caller's stack up to its first real wait.
    /// </summary>
    async void Try(Func<Task> step)
    {
        try
        {
            await step();
        }
        catch (Exception e)
        {
            _logger.Exception(e);
        }
    }

    /// <summary>Later layers of the configuration may still say how players pay.</summary>
    void FollowCheckout() => _checkout.Disposable = _clusters.GetCluster()
        .CombineLatest(
            _config.GetConfig<Dictionary<string, PayPalConfig>>("/clusters"),
            (name, clusters) => name == null ? null : clusters.GetValueOrDefault(name))
        .OfType<PayPalConfig>().Subscribe(config => _payPal.Initialise(config.Environment, config.ClientID), _logger.Exception);

    /// <summary>Calls the player back after a week, counted anew from every start and on every day on which he plays.</summary>
    async Task Remind()
    {
        var now = _runtime.TimeProvider.GetLocalNow().DateTime;
        // Set before the first await, so FollowPlay sees today's date as soon as Try returns and
        // doesn't call Remind again on each touch, even when scheduling fails.
        _lastPlayed = now.Date;
        _notifications.CancelNotification(LocalNotificationType.AppUnopened);
        await _notifications.ScheduleNotification(LocalNotificationType.AppUnopened, now + LongAway, null);
    }

    /// <summary>Some leave the game open for weeks.</summary>
    async Task FollowPlay()
    {
        while (true)
        {
            // A start on Monday at 20:00 sets the reminder for the next Monday at 20:00; a touch
            // on Tuesday at 9:00 moves it to the next Tuesday at 9:00.
            await _runtime.Frames.Until(
                () => _runtime.Input.WasTouched && _lastPlayed is { } day && _runtime.TimeProvider.GetLocalNow().Date != day, _end.Token);
            Try(Remind);
        }
    }

    async Task SetUpAdverts(string playerId)
    {
        var isDebug = await _debug.IsDebugEnabledObservable.FirstAsync();
        // Set beforehand, so that it stays when the call fails.
        _nextTry.Disposable = _runtime.After(AskAgainAfter, () => Try(() => SetUpAdverts(playerId)));
        var answer = await _advertising.GetConfig();
        // Reached only when the call succeeded; clearing the timer cancels the repeat. After an
        // exception it stays, and SetUpAdverts runs again 30 seconds after it was set.
        _nextTry.Disposable = null;
        string? appId = null;
        answer.Config?.Ironsource?.AppIds.TryGetValue((uint)IronSourceConfig.Types.Platform.Android, out appId);
        // The ID is null when the answer lacks the config, its Ironsource part or the Android
        // entry, and an empty string is passed on instead.
        _adverts.Initialise(new(appId ?? "", isDebug, isDebug), playerId);
    }
}

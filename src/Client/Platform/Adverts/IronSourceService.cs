/*
 * Runs rewarded adverts on an AdvertScreen and passes its progress on as events, observables,
 * analytics and attribution. The private Initialise connects the screen and the services and has
 * to come first; the public one decides from the configuration whether there are adverts.
 * PlayRewardedVideo remembers the placement and starts the screen, whose Ended and Closed
 * callbacks later bring the reward and the end of play. Each of these changes is followed by
 * TellAvailability, except the reward.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>Plays the game's own adverts, since nobody supplies any for desktops, and tells everybody who wants to know.</summary>
public sealed class IronSourceService : IIronSourceService, IDisposable
{
    readonly BehaviorSubject<Unit> _adAvailabilityChanged = new(Unit.Default);
    /// <summary>
    /// A BehaviorSubject gives late subscribers the present state at once, so they needn't have
    /// seen the advert begin.
    /// </summary>
    readonly BehaviorSubject<bool> _adPlaying = new(false);
    IAnalyticsService _analyticsService = null!;
    IErrorService _errorService = null!;
    ISingularService _attributionService = null!;
    IGameLogger _logger = null!;
    AdvertScreen _screen = null!;
    /// <summary>
    /// The placement of the advert last started. The screen's Ended callback carries no placement,
    /// so the reward is taken from here.
    /// </summary>
    AdPlacement _placement = new("", "", 0);
    IDisposable? _pauses;
    /// <summary>
    /// False until the public Initialise has run, so a request to play before that ends in Fail.
    /// </summary>
    bool _hasAdverts;

    void Initialise(
        IAnalyticsService analyticsService, IErrorService errorService, ISingularService attributionService, IGameLogger logger,
        AdvertScreen screen, Runtime runtime)
    {
        (_analyticsService, _errorService, _attributionService, _logger, _screen) =
            (analyticsService, errorService, attributionService, logger, screen);
        screen.Ended += () =>
        {
            OnRewardedVideoAdEnded?.Invoke();
            OnRewardedVideoAdRewarded?.Invoke(_placement);
        };
        // AdPlaying turns false before the closed event is raised, so a handler of that event
        // already finds the advert over.
        screen.Closed += () =>
        {
            _adPlaying.OnNext(false);
            OnRewardedVideoAdClosed?.Invoke();
            TellAvailability();
        };
        _pauses = runtime.ObservePaused().Skip(1)
            .Subscribe(isPaused => _logger.InfoFormat("IronSourceService::OnApplicationPause {0}", isPaused));
    }

    public IObservable<Unit> AdAvailabilityChanged => _adAvailabilityChanged.AsObservable();

    public IObservable<bool> AdPlaying => _adPlaying.AsObservable();

    public event Action? OnRewardedVideoAdOpened;
    public event Action? OnRewardedVideoAdClosed;
    public event Action? OnRewardedVideoAdStarted;
    public event Action? OnRewardedVideoAdEnded;
    public event Action<bool>? OnRewardedVideoAvailabilityChanged;
    public event Action<AdPlacement>? OnRewardedVideoAdRewarded;
    public event Action<AdError>? OnRewardedVideoAdFailed;

    public void Initialise(IronSourceConfiguration config, string userId)
    {
        // A backend that names no app id has no adverts.
        _hasAdverts = config.AppId.Length > 0;
        if (config.EnableIntegrationHelper)
            _logger.Info("IronSourceService::Validate Integration");
        _logger.Info("IronSourceService::Initialised successfully");
        TellAvailability();
    }

    public bool IsRewardedVideoAvailableForPlacement(string placementId)
    {
        _logger.InfoFormat("IronSourceService::IsRewardedVideoAvailableForPlacement {0} {1}", placementId, IsAvailable);
        return IsAvailable;
    }

    public void PlayRewardedVideo(string placementId)
    {
        _logger.Info($"IronSourceService::PlayRewardedVideo {placementId}");
        // A refused request leaves the placement and AdPlaying untouched, so an advert that is
        // already running keeps its own reward.
        if (!IsAvailable)
        {
            Fail(new AdError(509, "There is no advert to show"));
            return;
        }
        // Set before the screen starts, because the Ended handler hands this very value to whoever
        // gives the reward.
        _placement = new AdPlacement(placementId, placementId, 1);
        _screen.Play();
        _adPlaying.OnNext(true);
        OnRewardedVideoAdOpened?.Invoke();
        _analyticsService.SendEvent("ad_viewed");
        _attributionService.SendEvent("ad_viewed");
        OnRewardedVideoAdStarted?.Invoke();
        TellAvailability();
    }

    public void Dispose() => _pauses?.Dispose();

    /// <summary>
    /// Worked out anew at each reading from the configuration and the screen, so there is no stored
    /// flag to keep in step.
    /// </summary>
    bool IsAvailable => _hasAdverts && !_screen.IsPlaying;

    /// <summary>
    /// Has to be called after whatever changes IsAvailable. The event carries the value, while the
    /// observable only says that it is worth asking again.
    /// </summary>
    void TellAvailability()
    {
        OnRewardedVideoAvailabilityChanged?.Invoke(IsAvailable);
        _adAvailabilityChanged.OnNext(Unit.Default);
    }

    void Fail(AdError error)
    {
        _errorService.ReportException(new ClientException(ErrorCodes.NetworkError, $"{error}"));
        OnRewardedVideoAdFailed?.Invoke(error);
        _analyticsService.SendEvent("ad_view_failed", "error", $"{error}");
    }
}

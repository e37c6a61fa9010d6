/*
 * Answers the advert interface without an advert: availability is always reported as true, and a
 * request to play only writes to the log. The private Initialise supplies the logger, so it has to
 * run before the public one or PlayRewardedVideo, which both write with it. The public Initialise
 * then announces availability, once through the event and once through the observable.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>Has an advert for every place and never shows one: for games that are to run without any.</summary>
public sealed class IronSourceMockService : IIronSourceService, IDisposable
{
    readonly BehaviorSubject<Unit> _adAvailabilityChanged = new(Unit.Default);
    IGameLogger _logger = null!;
    IDisposable? _pauses;

    void Initialise(IGameLogger logger, Runtime runtime)
    {
        _logger = logger;
        // Skip(1) drops the first value that arrives, so only later ones are logged.
        _pauses = runtime.ObservePaused().Skip(1)
            .Subscribe(isPaused => _logger.InfoFormat("IronSourceService::OnApplicationPause {0}", isPaused));
    }

    public IObservable<Unit> AdAvailabilityChanged => _adAvailabilityChanged.AsObservable();

    public IObservable<bool> AdPlaying { get; } = new BehaviorSubject<bool>(false).AsObservable();

    /// <summary>
    /// Empty accessors throw the handler away, so whoever waits for this event hears nothing, even
    /// after PlayRewardedVideo.
    /// </summary>
    public event Action? OnRewardedVideoAdOpened { add { } remove { } }

    public event Action? OnRewardedVideoAdClosed { add { } remove { } }

    public event Action? OnRewardedVideoAdStarted { add { } remove { } }

    public event Action? OnRewardedVideoAdEnded { add { } remove { } }

    /// <summary>
    /// Keeps its handlers, unlike its neighbours, because Initialise raises it.
    /// </summary>
    public event Action<bool>? OnRewardedVideoAvailabilityChanged;

    public event Action<AdPlacement>? OnRewardedVideoAdRewarded { add { } remove { } }

    public event Action<AdError>? OnRewardedVideoAdFailed { add { } remove { } }

    public void Initialise(IronSourceConfiguration config, string userId)
    {
        _logger.Info($"IronSourceMockService::Init with {userId}");
        OnRewardedVideoAvailabilityChanged?.Invoke(true);
        _adAvailabilityChanged.OnNext(Unit.Default);
    }

    public bool IsRewardedVideoAvailableForPlacement(string placementId) => true;

    public void PlayRewardedVideo(string placementId) =>
        _logger.Info($"IronSourceMockService::PlayRewardedVideo for placement {placementId}");

    public void Dispose() => _pauses?.Dispose();
}

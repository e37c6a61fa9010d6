using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Platform.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>Plays the game's own adverts, since nobody supplies any for desktops, and tells everybody who wants to know.</summary>
public sealed class IronSourceService : IIronSourceService
{
    readonly BehaviorSubject<Unit> _adAvailabilityChanged = new(Unit.Default);
    readonly BehaviorSubject<bool> _adPlaying = new(false);
    IAnalyticsService _analyticsService = null!;
    IErrorService _errorService = null!;
    IAttributionService _attributionService = null!;
    IGameLogger _logger = null!;
    AdvertScreen _screen = null!;
    AdPlacement _placement = new("", "", 0);
    bool _initialised;

    void Initialise(
        IAnalyticsService analyticsService, IErrorService errorService, IAttributionService attributionService, IGameLogger logger,
        AdvertScreen screen)
    {
        (_analyticsService, _errorService, _attributionService, _logger, _screen) =
            (analyticsService, errorService, attributionService, logger, screen);
        screen.Ended += () =>
        {
            OnRewardedVideoAdEnded?.Invoke();
            OnRewardedVideoAdRewarded?.Invoke(_placement);
        };
        screen.Closed += () =>
        {
            _adPlaying.OnNext(false);
            _adAvailabilityChanged.OnNext(Unit.Default);
            OnRewardedVideoAdClosed?.Invoke();
        };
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
        _initialised = config.AppId.Length > 0;
        _logger.Info($"Adverts are {(_initialised ? "ready" : "off: the backend names no app id")}");
        OnRewardedVideoAvailabilityChanged?.Invoke(_initialised);
        _adAvailabilityChanged.OnNext(Unit.Default);
    }

    public bool IsRewardedVideoAvailableForPlacement(string placementId) => _initialised && !_screen.IsPlaying;

    public void PlayRewardedVideo(string placementId)
    {
        _logger.Info($"Playing an advert for {placementId}");
        if (!IsRewardedVideoAvailableForPlacement(placementId))
        {
            Fail(new AdError(509, "There is no advert to show"));
            return;
        }
        _placement = new AdPlacement(placementId, placementId, 1);
        _screen.Play();
        _adPlaying.OnNext(true);
        _adAvailabilityChanged.OnNext(Unit.Default);
        OnRewardedVideoAdOpened?.Invoke();
        _analyticsService.SendEvent("ad_viewed");
        _attributionService.SendEvent("ad_viewed");
        OnRewardedVideoAdStarted?.Invoke();
    }

    void Fail(AdError error)
    {
        _errorService.ReportException(new ClientException(ErrorCodes.NetworkError, $"{error}"));
        OnRewardedVideoAdFailed?.Invoke(error);
        _analyticsService.SendEvent("ad_view_failed", "error", $"{error}");
    }

    [CheatGUI("Services")]
    static void ShowAd(IIronSourceService ironSourceService)
    {
        const string placement = "cheat_menu";
        var colour = ironSourceService.IsRewardedVideoAvailableForPlacement(placement) ? Palette.Go : Palette.Error;
        ImGui.PushStyleColor(ImGuiCol.Text, new Vector4(colour.Red, colour.Green, colour.Blue, 255) / 255);
        var isPressed = ImGui.Button("Show Ad");
        ImGui.PopStyleColor();
        if (isPressed)
            ironSourceService.PlayRewardedVideo(placement);
    }
}

using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Ui.Configured;

/// <summary>Opens something when the configuration says so and the player has nothing else in front of him.</summary>
public sealed class ConfigurablePopup(string configPath) : Component
{
    public record struct Config(bool Show);

    [Flags]
    public enum FrontendTabFlags
    {
        None = 0,
        Store = 1 << FrontendTab.Store,
        Cards = 1 << FrontendTab.Cards,
        Home = 1 << FrontendTab.Home,
        Trading = 1 << FrontendTab.Trading,
    }

    IObservable<bool>? _condition;
    INavigationService? _navigationService;
    PopupGate? _gate;
    IDisposable? _following;

    /// <summary>None for every tab.</summary>
    public FrontendTabFlags OnlyOnTab { get; init; }

    public bool OnlyWhenFrontendInFocus { get; init; } = true;

    /// <summary>Switched on when it is time.</summary>
    public SceneObject? PopupObject { get; init; }

    /// <summary>Gone to when it is time.</summary>
    public string Url { get; init; } = "";

    /// <summary>The address is a popup over the present screen.</summary>
    public bool Popup { get; init; } = true;

    public SoundId? AudioEventOnShow { get; init; }

    /// <summary>
    /// Nobody is told two things in a row: what becomes due while the player is here waits until he comes the next time.
    /// </summary>
    public bool OnNextVisit { get; init; }

    /// <summary>Where the configuration says that another popup is due, which comes first.</summary>
    public string? After { get; init; }

    void Initialise(IConfigService? configService, INavigationService? navigationService, IFrontendService? frontend, PopupGate? gate)
    {
        if (configService == null || navigationService == null || frontend == null || configPath.Length == 0)
            return;
        (_navigationService, _gate) = (navigationService, gate);
        var isFirst = After == null ? Observable.Return(true) : configService.GetConfig<Config>(After).Select(static other => !other.Show);
        _condition = configService.GetConfig<Config>(configPath).CombineLatest(isFirst, static (config, isFirst) => config.Show && isFirst)
            .CombineLatest(frontend.FrontendInFocus, frontend.OnTabChanged, (show, isInFocus, tab) => (Show: show, IsHere: IsHere(isInFocus, tab)))
            .Scan((IsTime: false, IsHere: false), (before, now) =>
                (now.Show && now.IsHere && (before.IsTime || !before.IsHere || !OnNextVisit), now.IsHere))
            .Select(static now => now.IsTime);
    }

    protected override void OnEnable() => _following = _gate?.OpenWhen(_condition!, PopupTurn.Tutorial, Open);

    protected override void OnDisable() => _following?.Dispose();

    bool IsHere(bool isInFocus, FrontendTab? tab) =>
        (isInFocus || !OnlyWhenFrontendInFocus)
        && (OnlyOnTab == FrontendTabFlags.None || OnlyOnTab.HasFlag((FrontendTabFlags)(1 << (int)(tab ?? FrontendTab.Store))));

    void Open()
    {
        if (Url.Length > 0)
            _navigationService!.PushState(Url, new Parameters { { "Dialog", Popup } });
        PopupObject?.Active = true;
        this.PostSound(AudioEventOnShow);
    }
}

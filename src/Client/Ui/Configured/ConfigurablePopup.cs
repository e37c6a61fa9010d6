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

    void Initialise(IConfigService? configService, INavigationService? navigationService, IFrontendService? frontend, PopupGate? gate)
    {
        if (configService == null || navigationService == null || frontend == null || configPath.Length == 0)
            return;
        (_navigationService, _gate) = (navigationService, gate);
        _condition = configService.GetConfig<Config>(configPath).Select(static config => config.Show)
            .CombineLatest(frontend.FrontendInFocus, frontend.OnTabChanged, IsTime);
    }

    protected override void OnEnable() => _following = _gate?.OpenWhen(_condition!, PopupTurn.Tutorial, Open);

    protected override void OnDisable() => _following?.Dispose();

    bool IsTime(bool show, bool isInFocus, FrontendTab? tab) =>
        show && (isInFocus || !OnlyWhenFrontendInFocus)
        && (OnlyOnTab == FrontendTabFlags.None || OnlyOnTab.HasFlag((FrontendTabFlags)(1 << (int)(tab ?? FrontendTab.Store))));

    void Open()
    {
        if (Url.Length > 0)
            _navigationService!.PushState(Url, new Parameters { { "Dialog", Popup } });
        PopupObject?.Active = true;
        this.PostSound(AudioEventOnShow);
    }
}

/*
 * Draws one tab of the home screen's bar and reports presses on it. The constructor assembles the
 * parts once; after that each new model passes through Show, which sets the words, icon, sound and
 * colours and moves the icon by a glide. A press runs the model's own action, then notes for the
 * tutorial analytics that the page has been viewed. Whether the tab can be pressed depends on the
 * configuration path and on the model's Enabled.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Frontend.Manager;

namespace Fieldmark.Game.Frontend;

/// <summary>A tab of the home screen. The selected one rises on its discs.</summary>
public sealed class FrontendTabViewModel : ModelView<FrontendTabModel>
{
    /// <summary>
    /// Height of the icon's place below the top edge of the tab; the smaller number stands higher.
    /// </summary>
    const float Resting = 66, Risen = 38;

    readonly Label _title = Text("", Letters.Bold(34), TextAlign.Centre);
    readonly Shape _icon = Icon("soccer-ball", 56, Palette.Quiet);
    readonly SceneObject _iconPlace, _selectedOverlay;
    readonly CtaViewModel _cta = new();
    readonly ConfigurableObject _buttonConfigObject;
    readonly Button _button = new();
    readonly ButtonAudio _audio = new();
    readonly ManagerHighlightObject _mark = new();
    readonly Glide _rise;
    IFtueAnalyticsDataService? _ftueAnalyticsDataService;

    /// <param name="configPath">Where the configuration says whether the page is open.</param>
    public FrontendTabViewModel(string configPath = "")
    {
        // The lock starts hidden and is handed to the configurable object, which shows it when the
        // tab is disabled.
        var locked = LockedHint.UntilAcademy().Hidden().Children(Icon("lock-key", 36).Centred(36, 36, 0.5f, 0, 46, 44));
        _buttonConfigObject = new ConfigurableObject(configPath) { ShowOnDisabledObjects = [locked] };
        _title.Wrap = false;
        // The centre of 86 is half of the 172 side, which keeps the discs in the middle of the
        // overlay.
        _selectedOverlay = new Rings { Discs = [(86, Palette.Ink), (70, Palette.Raised), (54, Palette.Flare)], Centre = new Vector2(86) }
            .Centred(172, 172);
        _iconPlace = new SceneObject("Icon", _selectedOverlay, _icon.Centred(56, 56), _cta.Centred(44, 44, 1, 0, 6, -2))
            .Centred(64, 64, 0.5f, 0, 0, Resting);
        _rise = new Glide(this, Rise);
        this.And(new Layer()).And(_button).And(_audio).And(new PressLook()).And(_buttonConfigObject).And(_mark)
            .Children(_iconPlace, _title.Tied(new Vector2(0, 1), Vector2.One).Out(out var title), locked);
        (title.Object.OffsetMin, title.Object.OffsetMax) = (new Vector2(8, -68), new Vector2(-8, -24));
    }

    /// <summary>
    /// The service may be missing, as in a test scene; presses then still work but nothing is
    /// noted.
    /// </summary>
    void Initialise(IFtueAnalyticsDataService? ftueAnalyticsDataService) => _ftueAnalyticsDataService = ftueAnalyticsDataService;

    protected override void Awake() => _button.Clicked += () =>
    {
        // Before the first model arrives a press does nothing.
        if (Model is not { } model)
            return;
        // Navigation comes first and doesn't depend on the analytics service.
        model.OnTabClicked?.Invoke();
        if (_ftueAnalyticsDataService is not { } seen)
            return;
        // Home has no mark of its own, so a press on it falls through.
        switch (model.Type)
        {
            case FrontendTab.Store: seen.ViewedStore = true; break;
            case FrontendTab.Cards: seen.ViewedCardInventory = true; break;
            case FrontendTab.Trading: seen.ViewedMarket = true; break;
        }
    };

    protected override void Show(FrontendTabModel model)
    {
        // Home takes the last arm, as would a value outside the four tabs. The number in the sound
        // follows the place in the bar, which is why Trading has 4 and Home 3.
        var (title, icon, sound) = model.Type switch
        {
            FrontendTab.Store => ("tabs.store", "storefront", AudioIds.EVENTS.UI_BTN_TAB1_RELEASE),
            FrontendTab.Cards => ("tabs.cards", "cards", AudioIds.EVENTS.UI_BTN_TAB2_RELEASE),
            FrontendTab.Trading => ("tabs.trading", "arrows-left-right", AudioIds.EVENTS.UI_BTN_TAB4_RELEASE),
            _ => ("tabs.home", "soccer-ball", AudioIds.EVENTS.UI_BTN_TAB3_RELEASE),
        };
        _audio.AudioEventOnClick = sound;
        // FrontendTab.Store gives "tab-store", the name by which the manager's highlight finds
        // this tab.
        _mark.ObjectName = $"tab-{model.Type}".ToLowerInvariant();
        _title.LocText = title;
        _title.Colour = model.Selected ? Palette.Chalk : Palette.Quiet;
        _icon.Path = Art.Icons.Path(icon);
        _icon.Colour = model.Selected ? Palette.Ink : Palette.Quiet;
        _selectedOverlay.Active = model.Selected;
        _cta.Model = model.CtaModel;
        _buttonConfigObject.Interactable = model.Enabled;
        // It has risen when the page arrives, whatever changes on the way: a popup may open then, and keeps a picture of it.
        if (!model.Selected)
            _rise.Set(0);
        else if (_rise.Target != 1)
            _rise.To(1, 0.35f, Ease.Spring).RunOn();
    }

    /// <summary>
    /// Zero is at rest and one fully risen: halfway, at 0.5, the icon stands at 52.
    /// </summary>
    void Rise(float risen) => _iconPlace.Position = new Vector2(0, float.Lerp(Resting, Risen, risen));
}

/*
 * Lays out the settings as one closable popup and ties its controls to the model. The constructor
 * builds the fixed layout, Awake adds the rows that depend on the model and hooks up the events,
 * and Show writes a model's values into the controls. What the player changes goes out through the
 * model's callbacks, while the extra switches write straight to their options. Update only times
 * the tick that stands in for the copy icon after a press on the player ID.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Platform.SignIn;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Game.Frontend.Codes;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>The settings: sound, language, currency, power, codes, and the ways to help and to the account.</summary>
public sealed class OptionsScreenViewModel : ModelView<OptionsScreenModel>
{
    /// <summary>
    /// How long the tick stays after the last press on the player ID.
    /// </summary>
    const double CopiedSeconds = 1.5;

    readonly Slider _musicVolumeSlider = Slider(0, 100), _sfxVolumeSlider = Slider(0, 100);
    readonly Toggle _musicButton = Switch(), _sfxButton = Switch();
    readonly Column _switches = new() { Spacing = 12 };
    readonly Dropdown _changeLanguageDropdown = Dropdown(), _changeCurrencyDropdown = Dropdown();
    readonly Label _powerSavingText = Text("settings.powerSavingOff", Letters.Condensed(38), TextAlign.Centre);
    readonly Button _powerSavingButton;
    readonly PlatformLoginButtonViewModel _platformLoginButton = new(ButtonLook.RaisedOnPanel);
    readonly Column _promoCodesBlock = new() { Spacing = 12 };
    readonly Button _playerIdButton = new();
    readonly Label _playerIdText = Plain("", Letters.Condensed(34, Palette.Quiet));
    readonly Shape _playerIdIcon = Icon("copy", 44);
    readonly Label _applicationVersionText = Quiet("settings.version"), _serverClusterText = Quiet("settings.server");
    /// <summary>
    /// The time at which the tick gives way to the copy icon again. 0 means that no tick is
    /// showing.
    /// </summary>
    double _copiedUntil;

    public OptionsScreenViewModel()
    {
        _powerSavingText.Wrap = _playerIdText.Wrap = false;
        // Made here because a field initialiser can't use another instance field, and this button
        // needs the label it carries.
        _powerSavingButton = Pressable(ButtonLook.RaisedOnPanel, _powerSavingText);
        // The whole strip is the button, not just its icon. The ID grows to take the room between
        // its caption and the icon, which pushes the icon to the far end.
        _playerIdButton.And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = Palette.Ink, Radius = 24 }).Children(
            new Row { Spacing = 12, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.Children(
                Text("settings.playerId", Letters.Condensed(34)), _playerIdText.Grow(), _playerIdIcon));
        // What a code gives would wait behind the starter pack, which comes after the lessons.
        var locked = Text("academy.locked", Letters.Condensed(34, Palette.Quiet), TextAlign.Centre).Tall(44).Hidden();
        // The button is tied to the setting that closes it during the academy. The locked text is
        // handed over as what to show while the button is disabled, so it starts hidden and is
        // made before the button, then placed below it.
        var redeem = Leading("codes.title", "gift", RedeemPopup.Route).And(new Layer())
            .And(new ConfigurableObject(FrontendTabContainerViewModel.ClosedInAcademy) { ShowOnDisabledObjects = [locked] });
        // The two volume rows go into the column of switches first, and Awake puts the model's own
        // switches after them. The code button and its locked text share one block, so that Show
        // can hide both at once.
        this.Children(Popup("settings.title",
            _switches.Children(
                SettingRow("music-notes", "settings.music", _musicVolumeSlider, _musicButton),
                SettingRow("speaker-high", "settings.effects", _sfxVolumeSlider, _sfxButton)),
            Gap(),
            SettingRow("globe", "settings.language", _changeLanguageDropdown),
            SettingRow("tag", "settings.currency", _changeCurrencyDropdown),
            SettingRow("battery-medium", "settings.powerSaving", _powerSavingButton.Sized(420, 84)),
            _platformLoginButton.Tall(112),
            Separator(),
            _promoCodesBlock.Children(redeem.Tall(112), locked),
            Gap(),
            new Row { Spacing = 20 }.Tall(112).Children(
                Leading("settings.help", "lifebuoy", Support.SupportPopup.Route),
                Leading("settings.legal", "scroll", Legal.LegalPopup.Route)),
            Gap(),
            _playerIdButton.Tall(96),
            Gap(),
            _applicationVersionText,
            _serverClusterText).Closable());
    }

    protected override void Awake()
    {
        // Needs the model to be there already. These rows are made once, from the switches of the
        // model present now; Show doesn't touch them, as each toggle keeps its own option up to
        // date.
        _switches.Children([.. Model!.Switches.Select(Row)]);
        // The handlers look up Model when they fire, not when they are hooked up, so they call the
        // callbacks of the model present at that moment. Without a model or a callback, nothing
        // happens.
        _musicVolumeSlider.Changed += volume => Model?.OnMusicVolumeChanged?.Invoke(volume);
        _sfxVolumeSlider.Changed += volume => Model?.OnSfxVolumeChanged?.Invoke(volume);
        // The toggle's new value is dropped, because the callback takes none: it only learns that
        // there was a press, and whoever made the model must work out the new state.
        _musicButton.Changed += _ => Model?.OnMusicClicked?.Invoke();
        _sfxButton.Changed += _ => Model?.OnSFXClicked?.Invoke();
        _changeLanguageDropdown.Changed += index => Model?.OnLanguageChanged?.Invoke(index);
        _changeCurrencyDropdown.Changed += index => Model?.OnCurrencyChanged?.Invoke(index);
        _powerSavingButton.Clicked += () => Model?.OnPowerSavingClicked?.Invoke();
        _playerIdButton.Clicked += () =>
        {
            Model?.OnPlayerIdClicked?.Invoke();
            // Each press starts the time afresh: one at 10.0 keeps the tick until 11.5, and
            // another at 11.0 moves that to 12.5.
            _copiedUntil = Runtime.Time.Now + CopiedSeconds;
            ShowCopied(true);
        };
    }

    protected override void Update()
    {
        // Does nothing while no tick is showing or its time isn't up. Once it is, the time goes
        // back to 0, so the icon is reset once per tick and not on every frame.
        if (_copiedUntil == 0 || Runtime.Time.Now < _copiedUntil)
            return;
        _copiedUntil = 0;
        ShowCopied(false);
    }

    protected override void Show(OptionsScreenModel model)
    {
        // Values from the model are set without notice. Otherwise writing them would raise
        // Changed, and the callbacks would take them for something the player did.
        _musicVolumeSlider.SetWithoutNotify(model.MusicVolume);
        _sfxVolumeSlider.SetWithoutNotify(model.SfxVolume);
        _musicButton.SetWithoutNotify(model.MusicEnabled);
        _sfxButton.SetWithoutNotify(model.SFXEnabled);
        Fill(_changeLanguageDropdown, model.Languages, model.SelectedLanguage);
        Fill(_changeCurrencyDropdown, model.Currencies, model.SelectedCurrency);
        // Any mode but 1 and 2 reads as off, so an unexpected number still gives a valid text.
        _powerSavingText.LocText = model.PowerSavingMode switch
        {
            1 => new LocTextData("settings.frames", 60),
            2 => new LocTextData("settings.frames", 30),
            _ => "settings.powerSavingOff",
        };
        // Without a platform to sign in with, the model is null and the button leaves the layout
        // instead of standing there empty.
        _platformLoginButton.Object.Active = model.PlatformLoginButtonModel != null;
        _platformLoginButton.Model = model.PlatformLoginButtonModel;
        _promoCodesBlock.Object.Active = model.ShowRedeemButton;
        _playerIdText.Text = model.PlayerId;
        _applicationVersionText.LocText = new("settings.version", Values(("AppVersion", model.ApplicationVersion)));
        _serverClusterText.LocText = new("settings.server", Values(("ServerCluster", model.ServerCluster)));
    }

    void ShowCopied(bool copied) =>
        (_playerIdIcon.Path, _playerIdIcon.Colour) =
            copied ? (Art.Icons.Path("check-fat"), Palette.Go) : (Art.Icons.Path("copy"), Palette.Chalk);

    /// <summary>
    /// Options go in before the selection, since the index counts in the new list. It is passed on
    /// as it comes, so -1 for no selection reaches the dropdown too.
    /// </summary>
    static void Fill(Dropdown dropdown, IReadOnlyList<string> options, int selected)
    {
        dropdown.Options = options;
        dropdown.SetWithoutNotify(selected);
    }

    /// <summary>
    /// Takes the option's value once for the toggle's first state, then writes each change straight
    /// back, without going through the model's callbacks.
    /// </summary>
    static SceneObject Row(OptionSwitch option)
    {
        var toggle = Switch(option.IsOn.Value);
        toggle.Changed += isOn => option.IsOn.Value = isOn;
        return SettingRow(option.Icon, option.Text, toggle);
    }

    /// <summary>
    /// A button that leads to a route. Two of them side by side with the row's gap of 20 take 840:
    /// 410 + 20 + 410.
    /// </summary>
    static Button Leading(LocalizedString text, string icon, string url) =>
        Button(text, ButtonLook.RaisedOnPanel, 40, icon).And(new NavigationButton(url)).Wide(410);

    static Label Quiet(LocalizedString text) => Text(text, Letters.Condensed(30, Palette.Quiet), TextAlign.Centre).Tall(36);
}

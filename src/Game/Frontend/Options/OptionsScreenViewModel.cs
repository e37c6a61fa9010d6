using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>The controls of the settings. What they change comes back as a new model.</summary>
public sealed class OptionsScreenViewModel : ModelView<OptionsScreenModel>
{
    const double CopiedSeconds = 1.5;

    double _copiedUntil;

    public required Slider MusicVolumeSlider { get; init; }

    public required Slider SfxVolumeSlider { get; init; }

    public required Toggle MusicButton { get; init; }

    public required Toggle SfxButton { get; init; }

    public required Dropdown ChangeLanguageDropdown { get; init; }

    public required Dropdown ChangeCurrencyDropdown { get; init; }

    public required Button PowerSavingButton { get; init; }

    public required PlatformLoginButtonViewModel PlatformLoginButton { get; init; }

    public required SceneObject PromoCodesBlock { get; init; }

    public required Button PlayerIdButton { get; init; }

    public required Label PlayerIdText { get; init; }

    public required Shape PlayerIdIcon { get; init; }

    public required Label ApplicationVersionText { get; init; }

    public required Label ServerClusterText { get; init; }

    protected override void Awake()
    {
        MusicVolumeSlider.Changed += volume => Model?.OnMusicVolumeChanged?.Invoke(volume);
        SfxVolumeSlider.Changed += volume => Model?.OnSfxVolumeChanged?.Invoke(volume);
        MusicButton.Changed += _ => Model?.OnMusicClicked?.Invoke();
        SfxButton.Changed += _ => Model?.OnSFXClicked?.Invoke();
        ChangeLanguageDropdown.Changed += index => Model?.OnLanguageChanged?.Invoke(index);
        ChangeCurrencyDropdown.Changed += index => Model?.OnCurrencyChanged?.Invoke(index);
        PowerSavingButton.Clicked += () => Model?.OnPowerSavingClicked?.Invoke();
        PlayerIdButton.Clicked += () =>
        {
            Model?.OnPlayerIdClicked?.Invoke();
            _copiedUntil = Runtime.Time.Now + CopiedSeconds;
            ShowCopied(true);
        };
    }

    protected override void Update()
    {
        if (_copiedUntil == 0 || Runtime.Time.Now < _copiedUntil)
            return;
        _copiedUntil = 0;
        ShowCopied(false);
    }

    protected override void Show(OptionsScreenModel model)
    {
        MusicVolumeSlider.SetWithoutNotify(model.MusicVolume);
        SfxVolumeSlider.SetWithoutNotify(model.SfxVolume);
        MusicButton.SetWithoutNotify(model.MusicEnabled);
        SfxButton.SetWithoutNotify(model.SFXEnabled);
        Fill(ChangeLanguageDropdown, model.Languages, model.SelectedLanguage);
        Fill(ChangeCurrencyDropdown, model.Currencies, model.SelectedCurrency);
        PowerSavingButton.Label().LocText = model.PowerSavingMode switch
        {
            1 => new LocTextData("settings.frames", 60),
            2 => new LocTextData("settings.frames", 30),
            _ => "settings.powerSavingOff",
        };
        PlatformLoginButton.Object.Active = model.PlatformLoginButtonModel != null;
        PlatformLoginButton.Model = model.PlatformLoginButtonModel;
        PromoCodesBlock.Active = model.ShowRedeemButton;
        PlayerIdText.Text = model.PlayerId;
        ApplicationVersionText.LocText = new("settings.version", Named("AppVersion", model.ApplicationVersion));
        ServerClusterText.LocText = new("settings.server", Named("ServerCluster", model.ServerCluster));
    }

    void ShowCopied(bool copied) =>
        (PlayerIdIcon.Path, PlayerIdIcon.Colour) =
            copied ? (Art.Icons.Path("check-fat"), Palette.Go) : (Art.Icons.Path("copy"), Palette.Chalk);

    static void Fill(Dropdown dropdown, IReadOnlyList<string> options, int selected)
    {
        dropdown.Options = options;
        dropdown.SetWithoutNotify(selected);
    }

    static Dictionary<string, object?> Named(string name, string value) => new() { [name] = value };
}

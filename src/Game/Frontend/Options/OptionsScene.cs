using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Frontend.Codes;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>The settings: sound, language, currency, power, codes, and the ways to help and to the account.</summary>
static class OptionsScene
{
    public static SceneObject Build()
    {
        var view = BuildView();
        var newAccounts = new GenericInfoPopupViewModel("account.newFound.title", "account.newFound.description", "start.selectAccount")
            .Hidden();
        return new SceneObject("Options", view, newAccounts)
            .And(new OptionsLocationLoader { ViewModel = view, NewAccountsFoundPopup = newAccounts });
    }

    static OptionsScreenViewModel BuildView()
    {
        var popup = Popup("settings.title",
            SettingRow("music-notes", "settings.music", Slider(0, 100).Out(out var musicVolume), Switch().Out(out var music)),
            SettingRow("speaker-high", "settings.effects", Slider(0, 100).Out(out var sfxVolume), Switch().Out(out var sfx)),
            Gap(),
            SettingRow("globe", "settings.language", Dropdown().Out(out var language)),
            SettingRow("tag", "settings.currency", Dropdown().Out(out var currency)),
            SettingRow("battery-medium", "settings.powerSaving", PowerButton().Out(out var power)),
            new PlatformLoginButtonViewModel(ButtonLook.RaisedOnPanel).Tall(112).Out(out var platform),
            Separator(),
            Leading("codes.title", "gift", RedeemPopup.Route).Tall(112).Out(out var redeem),
            Gap(),
            new Row { Spacing = 20 }.Tall(112).Children(
                Leading("settings.help", "lifebuoy", Support.SupportPopup.Route),
                Leading("settings.legal", "scroll", Legal.LegalPopup.Route)),
            Gap(),
            PlayerIdRow(out var playerId, out var playerIdText, out var playerIdIcon),
            Gap(),
            Quiet("settings.version").Out(out var version),
            Quiet("settings.server").Out(out var server));
        popup.CloseButton.And(new NavigationButton());
        return popup.With(new OptionsScreenViewModel
        {
            MusicVolumeSlider = musicVolume, MusicButton = music, SfxVolumeSlider = sfxVolume, SfxButton = sfx,
            ChangeLanguageDropdown = language, ChangeCurrencyDropdown = currency, PowerSavingButton = power,
            PlatformLoginButton = platform, PromoCodesBlock = redeem,
            PlayerIdButton = playerId, PlayerIdText = playerIdText, PlayerIdIcon = playerIdIcon,
            ApplicationVersionText = version, ServerClusterText = server,
        });
    }

    static Button PowerButton()
    {
        var label = Text("settings.powerSavingOff", Letters.Condensed(38), TextAlign.Centre);
        label.Wrap = false;
        return Pressable(ButtonLook.RaisedOnPanel, label).Sized(420, 84);
    }

    static Button Leading(LocalizedString text, string icon, string url) =>
        Button(text, ButtonLook.RaisedOnPanel, 40, icon).And(new NavigationButton(url, popup: true)).Wide(410);

    static Button PlayerIdRow(out Button button, out Label text, out Shape icon)
    {
        text = Plain("", Letters.Condensed(34, Palette.Quiet)).Grow();
        text.Wrap = false;
        return new Button().Out(out button).And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = Palette.Ink, Radius = 24 })
            .Tall(96).Children(
                new Row { Spacing = 12, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.Children(
                    Text("settings.playerId", Letters.Condensed(34)), text, Icon("copy", 44).Out(out icon)));
    }

    static Label Quiet(LocalizedString text) => Text(text, Letters.Condensed(30, Palette.Quiet), TextAlign.Centre).Tall(36);

    [TestScene("settings")]
    internal static SceneObject Try()
    {
        var view = BuildView();
        view.Model = new()
        {
            MusicVolume = 70, SfxVolume = 90, MusicEnabled = true, SFXEnabled = true, PowerSavingMode = 1, ShowRedeemButton = true,
            Languages = ["Automatic (English)"], Currencies = ["Euros"], PlayerId = "01a2b1bcc8107bbcaac477e12ef12284",
            ApplicationVersion = "1.0.0", ServerCluster = "local",
        };
        return Page(new BlurBehind(), view);
    }
}

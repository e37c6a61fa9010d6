/*
 * Gathers the values of several services into one stream of OptionsScreenModel, whose callbacks
 * write to the same services, so a change comes back as a new model. Beside this it links the
 * player's account to the platform and unlinks it: Connect signs in and links, and Connected then
 * looks for other accounts. Each of these steps keeps its subscription in a field, and OnDestroy
 * ends them.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.Ui.Localisation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Frontend.Codes;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>Ties every control of the settings to the service that keeps its value.</summary>
public sealed class OptionsLocationLoader : BaseScreenLocationLoader<OptionsScreenViewModel, OptionsScreenModel>
{
    /// <summary>
    /// A record, so DistinctUntilChanged compares the values and an equal set brings no new model.
    /// </summary>
    sealed record OptionsData(float MusicVolume, bool MusicEnabled, float SfxVolume, bool SfxEnabled, int PowerSavingMode);

    /// <summary>
    /// Assigning a new subscription disposes the earlier one, so a repeated press replaces the
    /// running request instead of adding to it.
    /// </summary>
    readonly SerialDisposable _retrieveAccount = new(), _accountLinking = new(), _checkNewAccounts = new();
    ILocalGameDataService _localGameData = null!;
    IOptionsService _options = null!;
    IProfileService _profile = null!;
    ICodesService _codes = null!;
    IPlatformLoginService _platform = null!;
    ICardPrintingService _printing = null!;

    /// <summary>Says that the platform opens other accounts too.</summary>
    public required GenericInfoPopupViewModel NewAccountsFoundPopup { get; init; }

    void Initialise(
        ILocalGameDataService localGameData, IOptionsService options, IProfileService profile, ICodesService codes,
        IPlatformLoginService platform, ICardPrintingService printing) =>
        (_localGameData, _options, _profile, _codes, _platform, _printing) =
            (localGameData, options, profile, codes, platform, printing);

    protected override Task<IObservable<OptionsScreenModel>?> CreateModel(Parameters? parameters)
    {
        var texts = Runtime.Texts;
        var options = Observable.CombineLatest(
            _options.MusicVolume, _options.MusicEnabled, _options.SfxVolume, _options.SfxEnabled, _options.PowerSavingMode,
            static (music, musicOn, sfx, sfxOn, power) => new OptionsData(music, musicOn, sfx, sfxOn, power)).DistinctUntilChanged();
        // The first entry follows the machine, whether or not we speak its language.
        var languages = texts.Localise(new LocTextData("settings.deviceLanguage", NameOf(texts.DeviceLocale ?? texts.Locales[0])))
            .Select(device => (IReadOnlyList<string>)[device, .. texts.Locales.Select(NameOf)]);
        // Where there is no platform, a single null stands in. A source that gave nothing would
        // hold back the whole model, since CombineLatest waits for a first value from each.
        var platform = _platform.Available
            ? _platform.LoggedIn.CombineLatest(_profile.IsConnectedToAccount(), _profile.PlayerId, CreatePlatformLoginButtonModel)
            : Observable.Return<PlatformLoginButtonModel?>(null);
        return AtOnce(Observable.CombineLatest(
            _profile.PlayerId.DistinctUntilChanged(),
            options,
            _localGameData.OnChanged.Select(static record => record?.Cluster ?? "").DistinctUntilChanged(),
            languages,
            _options.Locale,
            platform,
            _localGameData.GetCurrencyCode(ignoreDefault: false).DistinctUntilChanged(),
            _codes.IsAvailable.DistinctUntilChanged(),
            ModelOf));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _retrieveAccount.Dispose();
        _accountLinking.Dispose();
        _checkNewAccounts.Dispose();
    }

    OptionsScreenModel ModelOf(
        string playerId, OptionsData options, string cluster, IReadOnlyList<string> languages, string? locale,
        PlatformLoginButtonModel? platform, string? currency, bool hasCodes)
    {
        var locales = Runtime.Texts.Locales;
        // Languages begins with the device's entry, so the locales are shifted by one. The third
        // locale has index 2 and is selected as 3, and choosing 3 leads back to 2. A locale that
        // isn't found gives -1 + 1 = 0, the device's entry; choosing 0 looks up -1, finds nothing
        // and stores null. Currencies have no such entry and use their index unchanged. The on/off
        // callbacks invert the value that this model shows.
        return new()
        {
            MusicVolume = options.MusicVolume,
            MusicEnabled = options.MusicEnabled,
            SfxVolume = options.SfxVolume,
            SFXEnabled = options.SfxEnabled,
            Switches = _options.Switches.Values,
            PowerSavingMode = options.PowerSavingMode,
            ShowRedeemButton = hasCodes,
            PlatformLoginButtonModel = platform,
            PlayerId = playerId,
            ApplicationVersion = Runtime.Device.Version,
            ServerCluster = cluster,
            Languages = languages,
            SelectedLanguage = 1 + Array.IndexOf([.. locales], Runtime.Texts.Find(locale)),
            Currencies = [.. _printing.CurrencyCodes.Select(NameOf)],
            SelectedCurrency = Array.IndexOf([.. _printing.CurrencyCodes], currency),
            OnMusicVolumeChanged = volume => _options.MusicVolume.Value = volume,
            OnSfxVolumeChanged = volume => _options.SfxVolume.Value = volume,
            OnMusicClicked = () => _options.MusicEnabled.Value = !options.MusicEnabled,
            OnSFXClicked = () => _options.SfxEnabled.Value = !options.SfxEnabled,
            OnPowerSavingClicked = () => _options.PowerSavingMode.Value = IncreasePowerSavingMode(options.PowerSavingMode),
            OnPlayerIdClicked = () => Runtime.Device.Clipboard = playerId,
            OnLanguageChanged = index => _options.Locale.Value = locales.ElementAtOrDefault(index - 1)?.Code,
            OnCurrencyChanged = index => _localGameData.SetCurrencyCode(_printing.CurrencyCodes[index]),
        };
    }

    /// <summary>After the strongest comes none again.</summary>
    static int IncreasePowerSavingMode(int current) => current >= 2 ? 0 : current + 1;

    static string NameOf(Locale locale) => locale.NativeName.ToTitleCase();

    /// <summary>
    /// A currency without a definition is shown by its code.
    /// </summary>
    string NameOf(string currency) =>
        Currencies.IdToCurrencyDefinitionMapping.GetDataForId(currency) is { } known ? Runtime.Texts.Get(known.LocString) : currency;

    /// <summary>
    /// A connected account gets Disconnect, any other Connect with the sign-in state and player id
    /// of this moment.
    /// </summary>
    PlatformLoginButtonModel CreatePlatformLoginButtonModel(bool loggedIn, bool connected, string playerId) => new(
        _platform.GetName(), _platform.GetPlatformIcon(), loggedIn, connected, connected ? Disconnect : () => Connect(loggedIn, playerId));

    /// <summary>
    /// The platform is signed out only after the unlinking has succeeded; after a failure the
    /// sign-in stays as it was.
    /// </summary>
    void Disconnect() =>
        _accountLinking.Disposable = _profile.UnlinkPlatform().UseErrorService(ErrorService, retry: false).Subscribe(_ => SignOut());

    /// <summary>
    /// The automatic sign-in is turned off as well, since logging out doesn't touch that setting.
    /// Connected turns it on again.
    /// </summary>
    void SignOut()
    {
        _platform.Logout();
        _localGameData.AutoLoginToPlatform = false;
    }

    /// <summary>
    /// Linking waits for LoggedIn to be true, whether the player was signed in before or signs in
    /// now. The subscription stays open after the first sign-in, because a second one asked for
    /// below must come through it too.
    /// </summary>
    void Connect(bool loggedIn, string playerId)
    {
        if (!loggedIn)
            _platform.Login(silent: false);
        // Lives as long as this one call of Connect and is shared by its attempts, so another
        // press of the button may ask again.
        var mayAskAgain = true;
        _retrieveAccount.Disposable = _platform.LoggedIn.Where(static isIn => isIn).Subscribe(_ =>
            _accountLinking.Disposable = _profile.LinkPlatform().Catch((RequestException refusal) =>
            {
                // The platform's word for the player was too old. One new sign-in brings another; when that is refused too, the player
                // hears of it.
                if (refusal.ErrorCode != ErrorCodes.InvalidIdToken || !mayAskAgain)
                    return Observable.Throw<Unit>(refusal);
                mayAskAgain = false;
                SignOut();
                _platform.Login(silent: false);
                // Ends this attempt with neither a result nor an error, so Connected isn't called
                // and no message appears. The new sign-in starts the next attempt through the
                // outer subscription.
                return Observable.Empty<Unit>();
            }).UseErrorService(ErrorService, retry: false).Subscribe(_ => Connected(playerId)));
    }

    /// <summary>
    /// Runs after a successful link. The player id is the one from when the button's model was
    /// made, and it tells the player's own account from the others.
    /// </summary>
    void Connected(string playerId)
    {
        _localGameData.AutoLoginToPlatform = true;
        _checkNewAccounts.Disposable = _profile.GetUsersForLink().Subscribe(
            accounts =>
            {
                // Entries without a user id and the player's own are disregarded. With the player
                // "a", the ids null and "a" end here, as does an empty list, while "a" and "b" go
                // on to the popup.
                if (accounts.All(account => account.UserId() is not { } user || user == playerId))
                    return;
                // The preferred user is cleared before the popup appears, so this holds even if
                // the player doesn't press its button.
                _localGameData.PreferUserId(null);
                // The model is set before the popup is made active, so that it has its action when
                // it appears.
                NewAccountsFoundPopup.Model = new() { OnPressed = () => NavigationService.PushState("/init") };
                NewAccountsFoundPopup.Object.Active = true;
            },
            // The account is linked all the same; the others are found at the next start.
            static _ => { });
    }
}

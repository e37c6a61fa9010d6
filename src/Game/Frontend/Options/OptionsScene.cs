/*
 * Builds the settings scene around a loader and its view model, and a test scene that shows the
 * same view with fixed values and no loader.
 */
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>The settings, and the notice that the platform opens other accounts too.</summary>
static class OptionsScene
{
    public static SceneObject Build()
    {
        var newAccounts = new GenericInfoPopupViewModel("account.newFound.title", "account.newFound.description", "start.selectAccount")
            .Hidden();
        // The loader and the scene get the same popup instance, so that what the loader does to it
        // happens to the one that stands in the scene.
        return new OptionsLocationLoader { ViewModel = new(), NewAccountsFoundPopup = newAccounts }.AsScene("Options", newAccounts);
    }

    [TestScene("settings")]
    static SceneObject Try() => Page(new BlurBehind(), new OptionsScreenViewModel
    {
        Model = new()
        {
            MusicVolume = 70, SfxVolume = 90, MusicEnabled = true, SFXEnabled = true, PowerSavingMode = 1, ShowRedeemButton = true,
            Languages = ["Automatic (English)"], Currencies = ["Euros"], PlayerId = "01a2b1bcc8107bbcaac477e12ef12284",
            ApplicationVersion = "1.0.0", ServerCluster = "local",
        },
    });
}

/*
 * Puts the error screen and the connection screen up with fixed models, one scene for each
 * combination of flags and actions that changes what is seen. The error scenes go through Show and
 * the connection scenes through ShowConnectionLost; both switch the screen on themselves, and most
 * actions are empty.
 */
namespace Fieldmark.Client.Ui.Errors;

/// <summary>Test scenes of the two screens that come over everything else.</summary>
static class ErrorScenes
{
    /// <summary>
    /// No flag is set, so the codes are shown and the button says to go on. The instance is a GUID,
    /// cut to its first eight characters.
    /// </summary>
    [TestScene("error")]
    static SceneObject Plainly() =>
        Show(new("7f3a91c2-4a1e-4b52-9d0c-0d2f8a6b1c55", "invalid_data", "errors.invalid_data.title", "errors.invalid_data.description")
        {
            OnDismissClicked = static () => { },
        });

    /// <summary>
    /// This instance is no GUID and stays whole, which tries the longest text in the codes' row.
    /// </summary>
    [TestScene("error-address")]
    static SceneObject Address() =>
        Show(new("192.168.178.120:24001:27310", "backend_unknown", "errors.backend_unknown.title", "errors.backend_unknown.description")
        {
            TriesAgain = true, OnDismissClicked = static () => { },
        });

    [TestScene("error-version")]
    static SceneObject TooOld() =>
        Show(new("", "client_version_error", "errors.client_version_error.title", "errors.client_version_error.description")
        {
            IsVersionError = true, OnUpdateAppClicked = static () => { }, OnDismissClicked = static () => { },
        });

    /// <summary>
    /// Without an update action neither button is left, and the text about updating by hand
    /// replaces the description.
    /// </summary>
    [TestScene("error-version-no-page")]
    static SceneObject TooOldWithoutPage() => Show(
        new("", "client_version_error", "errors.client_version_error.title", "errors.client_version_error.description")
        {
            IsVersionError = true, OnDismissClicked = static () => { },
        });

    [TestScene("error-maintenance")]
    static SceneObject Maintenance() =>
        Show(new("", "generic_maintenance_mode", "errors.generic_maintenance_mode.title", "errors.generic_maintenance_mode.description")
        {
            IsMaintenanceMode = true, StartsAgain = true, OnCommunityClicked = static () => { }, OnDismissClicked = static () => { },
        });

    [TestScene("connection-lost")]
    static SceneObject Waiting() => ShowConnectionLost(0);

    [TestScene("connection-lost-retry")]
    static SceneObject Offering() => ShowConnectionLost(NetworkErrorScreenViewModel.PatientRetries);

    static SceneObject Show(ErrorScreenModel model)
    {
        var screen = new ErrorScreenViewModel { Model = model };
        screen.Object.Active = true;
        return screen;
    }

    static SceneObject ShowConnectionLost(int retryCount)
    {
        var screen = new NetworkErrorScreenViewModel();
        screen.Object.Active = true;
        // Pressing retry sets the count back to 0, so the offering scene turns into the waiting
        // one.
        screen.Model = new(retryCount, () => screen.Model = new(0, static () => { }));
        return new SceneObject("Scene", Page(Text("connectionLost.retryTitle", Letters.Dela(84)).At(32, 40, 1000, 200)), screen);
    }
}

/*
 * Ties the popup's name and route to its scene: Build joins the view with the loader that deletes
 * the account, while Try shows the view without loader or model.
 */
namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>The question before the account is deleted.</summary>
static class ConfirmAccountDeletePopup
{
    public const string Name = "ConfirmAccountDeletePopup", Route = "/frontend/confirm-account-delete-popup";

    public static SceneObject Build() => new ConfirmAccountDeleteLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("account-deletion")]
    static SceneObject Try() => Page(new BlurBehind(), new ConfirmAccountDeletePopupViewModel());
}

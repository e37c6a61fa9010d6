using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>The question before the account is deleted.</summary>
static class ConfirmAccountDeletePopup
{
    public const string Name = "ConfirmAccountDeletePopup", Route = "/frontend/confirm-account-delete-popup";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new ConfirmAccountDeleteLocationLoader { ViewModel = view });
    }

    static ConfirmAccountDeletePopupViewModel BuildView()
    {
        var popup = Question(
            "accountDeletion.title", "accountDeletion.text", "accountDeletion.keep", "accountDeletion.delete", out var cancel,
            out var confirm);
        // Else he could leave while the buttons are off, and play on with an account that is going.
        cancel.And(new BackKeyButton());
        return popup.With(
            new ConfirmAccountDeletePopupViewModel { CancelButton = cancel, CloseButton = popup.CloseButton, ConfirmButton = confirm });
    }

    [TestScene("account-deletion")]
    static SceneObject Try() => Page(new BlurBehind(), BuildView());
}

using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>Asks whether the account is really to be deleted. While it is, there is nothing left to answer.</summary>
public sealed class ConfirmAccountDeletePopupViewModel : ModelView<ConfirmAccountDeletePopupModel>
{
    readonly Button _cancelButton, _closeButton, _confirmButton;

    public ConfirmAccountDeletePopupViewModel()
    {
        var popup = Question(
            "accountDeletion.title", "accountDeletion.text", "accountDeletion.keep", "accountDeletion.delete", out _cancelButton,
            out _confirmButton);
        _closeButton = popup.CloseButton;
        _cancelButton.Clicked += () => Model?.OnCancelPressed();
        _closeButton.Clicked += () => Model?.OnCancelPressed();
        _confirmButton.Clicked += () => Model?.OnConfirmPressed();
        // Else he could leave while the buttons are off, and play on with an account that is going.
        _cancelButton.And(new BackKeyButton());
        this.Children(popup);
    }

    protected override void Show(ConfirmAccountDeletePopupModel model) =>
        _cancelButton.Interactable = _closeButton.Interactable = _confirmButton.Interactable = !model.IsDeleting;
}

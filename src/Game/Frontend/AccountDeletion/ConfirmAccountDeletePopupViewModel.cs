using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>Asks whether the account is really to be deleted. While it is, there is nothing left to answer.</summary>
public sealed class ConfirmAccountDeletePopupViewModel : ModelView<ConfirmAccountDeletePopupModel>
{
    public required Button CancelButton { get; init; }

    public required Button CloseButton { get; init; }

    public required Button ConfirmButton { get; init; }

    protected override void Awake()
    {
        CancelButton.Clicked += Cancel;
        CloseButton.Clicked += Cancel;
        ConfirmButton.Clicked += () => Model?.OnConfirmPressed();
    }

    protected override void Show(ConfirmAccountDeletePopupModel model) =>
        CancelButton.Interactable = CloseButton.Interactable = ConfirmButton.Interactable = !model.IsDeleting;

    void Cancel() => Model?.OnCancelPressed();
}

using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>Asks whether the account is really to be deleted. While it is, there is nothing left to answer.</summary>
public sealed class ConfirmAccountDeletePopupViewModel : ModelView<ConfirmAccountDeletePopupModel>
{
    ISceneNavigator? _navigator;
    IDisposable? _backKey;

    public required Button CancelButton { get; init; }

    public required Button CloseButton { get; init; }

    public required Button ConfirmButton { get; init; }

    void Initialise(ISceneNavigator? navigator) => _navigator = navigator;

    // The back key is off together with the buttons: behind the popup he would play on with an account that is going.
    protected override void OnEnable() => _backKey = _navigator?.LendBackKey(CancelButton);

    protected override void OnDisable() => _backKey?.Dispose();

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

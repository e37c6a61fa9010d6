using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Game.Frontend.AccountDeletion;

/// <summary>Deletes the player's account when that is really wanted, and begins anew.</summary>
public sealed class ConfirmAccountDeleteLocationLoader
    : BaseScreenLocationLoader<ConfirmAccountDeletePopupViewModel, ConfirmAccountDeletePopupModel>
{
    readonly ReactiveProperty<bool> _isDeleting = new(false);
    IProfileService _profile = null!;

    void Initialise(IProfileService profile) => _profile = profile;

    protected override Task<IObservable<ConfirmAccountDeletePopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_isDeleting.Select(isDeleting => new ConfirmAccountDeletePopupModel(Close, Delete, isDeleting)));

    void Delete()
    {
        if (_isDeleting.Value)
            return;
        _isDeleting.Value = true;
        // Goes on if something else takes the popup's place: there is no way back once the backend has been asked.
        _profile.DeleteAccount().UseErrorService(ErrorService, retry: false).Any().Subscribe(isGone =>
        {
            // The popup stays until the start is on the stage, and has nothing to delete any more.
            _isDeleting.Value = isGone;
            if (isGone)
                NavigationService.PushState("/init");
        });
    }
}

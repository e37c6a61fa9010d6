/*
 * Supplies the legal popup with one fixed model: deletion is allowed, and the press opens the
 * dialog at ConfirmAccountDeletePopup.Route instead of deleting anything here.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Game.Frontend.AccountDeletion;

namespace Fieldmark.Game.Frontend.Legal;

/// <summary>Leads to the question before an account is deleted.</summary>
public sealed class LegalPopupLocationLoader : BaseScreenLocationLoader<LegalPopupViewModel, LegalPopupModel>
{
    protected override Task<IObservable<LegalPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(new LegalPopupModel(true, () => OpenDialog(ConfirmAccountDeletePopup.Route)));
}

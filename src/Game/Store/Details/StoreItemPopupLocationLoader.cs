/*
 * Looks up the offer named in the screen's parameters at each change of the store, and passes its
 * name and text on as the popup's model.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store.Details;

/// <summary>Follows an offer for as long as it is in the store.</summary>
public sealed class StoreItemPopupLocationLoader : BaseScreenLocationLoader<StoreItemPopupViewModel, StoreItemPopupModel?>
{
    IFrontendService _frontend = null!;

    void Initialise(IFrontendService frontend) => _frontend = frontend;

    protected override Task<IObservable<StoreItemPopupModel?>?> CreateModel(Parameters? parameters)
    {
        var id = (parameters ?? throw new InvalidParamsClientException(this)).GetParam<string>(StoreRoutes.ItemId);
        // An offer that is no longer found ends the stream with an error, instead of leaving the
        // popup with old text.
        return AtOnce(_frontend.OnStoreItemsChanged
            .Select(items => items.Find(id) ?? throw new ExpiredDataException("storeItem") { IsTold = true })
            .Select(item => new StoreItemPopupModel(item.Name, item.AdditionalText)));
    }
}

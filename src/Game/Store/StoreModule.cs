/*
 * Registers the store's services as single instances and ties its page and popups to their scene
 * builders and routes.
 */
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Game.Store.Details;
using Fieldmark.Game.Store.Payment;
using Fieldmark.Game.Store.Preview;
using Fieldmark.Game.Store.Shelf;
using Fieldmark.Game.Store.Shortfall;

namespace Fieldmark.Game.Store;

/// <summary>Binds the store and its purchases.</summary>
public sealed class StoreModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StoreService>().As<IStoreService>().SingleInstance();
        builder.RegisterType<PlatformPurchaser>().As<IPlatformPurchaser>().SingleInstance();
        builder.RegisterType<DevelopmentStoreClient>().As<IPlatformStore>().SingleInstance();
        builder.RegisterType<PurchaseSheet>().SingleInstance();
        // Without SingleInstance, Autofac makes a new layer for each resolve, but each holds the
        // one shared PurchaseSheet.
        builder.Register(services => new EntryLayer(services.Resolve<PurchaseSheet>(), 45));

        builder.RegisterPage(FrontendTab.Store, StorePage.Build);
        // The pattern becomes "/frontend/purchase-preview/:storeItemId", the same prefix that
        // PreviewOf puts before an escaped id. Prefix and segment come from StoreRoutes so that
        // links and patterns stay alike.
        builder.RegisterPopup(PurchasePreviewPopup.Name, PurchasePreviewPopup.Build, StoreRoutes.PurchasePreview + StoreRoutes.ItemSegment);
        builder.RegisterPopup(StoreItemPopup.Name, StoreItemPopup.Build, StoreRoutes.ItemDetails + StoreRoutes.ItemSegment);
        builder.RegisterPopup(NotEnoughCurrencyPopup.Name, NotEnoughCurrencyPopup.Build, NotEnoughCurrency.Route);
    }
}

/*
 * Registers the cards page, its popups and the services behind them with Autofac when the
 * container is built. Each popup pairs a loader's Build method with an address from
 * CollectionRoutes, so opening that address is what brings the popup up. The services are bound to
 * their interfaces as single instances, because the page and its popups have to see the same
 * basket and the same release.
 */
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Game.Collection.CardView;
using Fieldmark.Game.Collection.Filter;
using Fieldmark.Game.Collection.Overview;
using Fieldmark.Game.Collection.Printing;
using Fieldmark.Game.Collection.Printing.Checkout;
using Fieldmark.Game.Collection.Printing.Orders;
using Fieldmark.Game.Collection.Releasing;
using Fieldmark.Game.Collection.Transfers;

namespace Fieldmark.Game.Collection;

/// <summary>Binds the cards page with its dialogs, releasing, and printed cards.</summary>
public sealed class CollectionModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterPage(FrontendTab.Cards, CardsPage.Build);
        builder.RegisterPopup("CardFilter", CardCollectionFilterLocationLoader.Build, CollectionRoutes.Filter);
        builder.RegisterPopup("ViewCard", CardCollectionViewCardLocationLoader.Build, CollectionRoutes.ViewCard);
        builder.RegisterPopup("ReleaseCard", CardCollectionReleaseCardLocationLoader.Build, CollectionRoutes.ReleaseCard);
        builder.RegisterPopup("TransferCard", CardCollectionTransferCardLocationLoader.Build, CollectionRoutes.TransferCard);
        builder.RegisterPopup("Basket", ExpressBasketLocationLoader.Build, CollectionRoutes.Basket);
        builder.RegisterPopup("OrderHistory", OrderHistoryLocationLoader.Build, CollectionRoutes.OrderHistory);
        // The address ends in a parameter: Order already closes with a slash, which gives
        // "/frontend/order/:OrderId".
        builder.RegisterPopup("OrderDetails", OrderDetailsLocationLoader.Build, CollectionRoutes.Order + ":OrderId");
        builder.RegisterPopup("OrderComplete", OrderCompletedPopupLocationLoader.Build, CollectionRoutes.OrderComplete);
        builder.RegisterType<CardReleasingService>().As<ICardReleasingService>().SingleInstance();
        builder.RegisterType<ReleaseNotice>().SingleInstance();
        // Each resolve makes a new EntryLayer, but around the one shared ReleaseNotice.
        builder.Register(services => new EntryLayer(services.Resolve<ReleaseNotice>(), 35));
        builder.RegisterType<CardPrintingService>().As<ICardPrintingService>().SingleInstance();
    }
}

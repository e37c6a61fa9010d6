/*
 * Registers the market's search and service, its page and its popups with the container. Each
 * popup goes in with its name, its builder and its route, the last being what navigation is asked
 * to open.
 */
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Trading;
using Fieldmark.Game.Trading.BuyCard;
using Fieldmark.Game.Trading.CreateSale;
using Fieldmark.Game.Trading.Page;
using Fieldmark.Game.Trading.SellCard;
using Fieldmark.Game.Trading.TradeComplete;

namespace Fieldmark.Game.Trading;

/// <summary>Binds the market.</summary>
public sealed class TradingModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<MarketSearch>().SingleInstance();
        // TradingService has to listen for finished sales even before a market page asks for it,
        // so AutoActivate creates it along with the container.
        builder.RegisterType<TradingService>().As<ITradingService>().SingleInstance().AutoActivate();
        builder.RegisterPage(FrontendTab.Trading, TradingPage.Build);
        builder.RegisterPopup(TradingFilterLocationLoader.Name, TradingFilterLocationLoader.Build, TradingFilterLocationLoader.Route);
        builder.RegisterPopup(CreateSaleScene.Name, CreateSaleScene.Build, CreateSaleScene.Route);
        builder.RegisterPopup(BuyCardScene.Name, BuyCardScene.Build, BuyCardScene.Route);
        builder.RegisterPopup(SellCardScene.Name, SellCardScene.Build, SellCardScene.Route);
        builder.RegisterPopup(TradeCompleteScene.Name, TradeCompleteScene.Build, TradeCompleteScene.Route);
    }
}

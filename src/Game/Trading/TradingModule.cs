using Autofac;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Trading;

/// <summary>Binds the market and released cards.</summary>
public sealed class TradingModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<MarketSearch>().SingleInstance();
        builder.RegisterType<TradingService>().As<ITradingService>().SingleInstance();
    }
}

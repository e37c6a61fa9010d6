using Autofac;

namespace Fieldmark.Game.Trading;

/// <summary>Binds the market and released cards.</summary>
public sealed class TradingModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
    }
}

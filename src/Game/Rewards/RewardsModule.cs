using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Rewards.FlyIn;
using Fieldmark.Game.Rewards.Screen;

namespace Fieldmark.Game.Rewards;

/// <summary>Binds the opening of packs, and the small rewards that fly in.</summary>
public sealed class RewardsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Nobody asks for rewards: they come when the backend announces them.
        builder.RegisterType<GachaRewardsService>().As<IGachaRewardsService>().SingleInstance().AutoActivate();
        builder.RegisterPopup(GachaRewardsScene.Name, GachaRewardsScene.Build, GachaRewardsScene.Route);
        builder.RegisterInstance(new FrontendPreview(GachaRewardsScene.Preview));
        builder.Register(_ => new EntryLayer(new BasicRewardLocationLoader(), -1));
    }
}

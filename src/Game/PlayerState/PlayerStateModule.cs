using Autofac;
using Fieldmark.Game.PlayerState.Inventory;

namespace Fieldmark.Game.PlayerState;

/// <summary>Binds the player's server state, cards, decks and rewards.</summary>
public sealed class PlayerStateModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<FrontendService>().As<IFrontendService>().SingleInstance();
        builder.RegisterType<UiCommandService>().As<IUiCommandService>().SingleInstance();
        builder.RegisterType<BasicRewardController>().As<IBasicRewardController>().SingleInstance();
        // Nobody asks for the manager: he comes when the backend sends him.
        builder.RegisterType<ManagerService>().As<IManagerService>().SingleInstance().AutoActivate();
        builder.RegisterType<CardDataService>().As<ICardDataService>().SingleInstance();
        builder.RegisterType<InventoryService>().As<IInventoryService>().SingleInstance();
        builder.RegisterType<CardCollectionService>().As<ICardCollectionService>().SingleInstance();
        // Decks that were not saved last time are sent even if nobody looks at them.
        builder.RegisterType<DecksService>().As<IDecksService>().SingleInstance().AutoActivate();
    }
}

using Autofac;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.PlayerState;

/// <summary>Binds the account, what the device remembers, the player's server state, cards, decks and rewards.</summary>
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
        builder.RegisterInstance(new AudioOptions(AudioIds.GAME_PARAMETERS.MUSIC_VOLUME, AudioIds.GAME_PARAMETERS.SFX_VOLUME));
        builder.RegisterType<OptionsService>().As<IOptionsService>().SingleInstance();
        builder.RegisterType<LocalGameDataService>().As<ILocalGameDataService>().As<IClusterProvider>().SingleInstance();
        builder.RegisterType<ProfileService>().As<IProfileService>().SingleInstance();
        builder.RegisterType<FtueAnalyticsDataService>().As<IFtueAnalyticsDataService>().SingleInstance();
        builder.RegisterType<ValueTrackerService>().As<IValueTrackerService>().SingleInstance();
        builder.RegisterType<SeasonsService>().As<ISeasonsService>().SingleInstance();
        builder.RegisterType<CosmeticsService>().As<ICosmeticsService>().SingleInstance();
        builder.RegisterType<NewsService>().As<INewsService>().SingleInstance();
        // Layers of the configuration. Of those that weigh the same, the later one wins.
        builder.RegisterType<ChallengeEventService>().As<IChallengeEventService>().As<IConfigProvider>().SingleInstance();
        builder.RegisterType<CompetitionService>().As<ICompetitionService>().As<IConfigProvider>().SingleInstance();
        builder.RegisterType<FtueService>().As<IFtueService>().As<IConfigProvider>().SingleInstance();
        builder.RegisterType<RemoteConfigService>().As<IConfigProvider>().SingleInstance();
        // It notices the last challenge being done, whether or not anybody has looked at them.
        builder.RegisterType<ChallengeService>().As<IChallengeService>().SingleInstance().AutoActivate();
    }
}

/*
 * Tells the Autofac container how to build the home screen and which popups open over it. Scenes
 * and popups are handed over as name, build method and route, so loading the module builds no
 * screen; other code opens a popup by pushing its route. The two services at the end are shared by
 * whoever asks for them.
 */
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Game.Frontend.AccountDeletion;
using Fieldmark.Game.Frontend.Awards;
using Fieldmark.Game.Frontend.Challenges;
using Fieldmark.Game.Frontend.Codes;
using Fieldmark.Game.Frontend.Competition;
using Fieldmark.Game.Frontend.Competition.Leaderboard;
using Fieldmark.Game.Frontend.Competition.Prizes;
using Fieldmark.Game.Frontend.Customisation;
using Fieldmark.Game.Frontend.Home;
using Fieldmark.Game.Frontend.Legal;
using Fieldmark.Game.Frontend.Manager;
using Fieldmark.Game.Frontend.MatchInfo;
using Fieldmark.Game.Frontend.NameChange;
using Fieldmark.Game.Frontend.News;
using Fieldmark.Game.Frontend.Options;
using Fieldmark.Game.Frontend.SeasonPass;
using Fieldmark.Game.Frontend.Seasons;
using Fieldmark.Game.Frontend.Support;

namespace Fieldmark.Game.Frontend;

/// <summary>Binds the home screen, everything that opens over it, and codes.</summary>
public sealed class FrontendModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // The same two constants name the scene here and in the registration below; route and
        // scene must keep agreeing on the name.
        builder.RegisterInstance(new SceneRouteInfo(FrontendScene.Route, FrontendScene.Name));
        // Autofac fills both sequences with whatever pages and previews the modules have
        // registered, and with nothing if there are none. The inner lambda puts off
        // FrontendScene.Build until the scene is wanted.
        builder.Register((IEnumerable<FrontendPage> pages, IEnumerable<FrontendPreview> previews) =>
            new GameScene(FrontendScene.Name, () => FrontendScene.Build(pages, previews)));
        // Where the page stands on the strip follows from the tab's number, not from the order of
        // registration.
        builder.RegisterPage(FrontendTab.Home, HomePage.Build);
        builder.RegisterPopup(MatchTypeInfoPopup.Name, MatchTypeInfoPopup.Build, MatchTypeInfoPopup.Route);
        builder.RegisterPopup(SeasonInfoPopup.Name, SeasonInfoPopup.Build, SeasonInfoPopup.Route);
        builder.RegisterPopup(NewsPopups.ListName, NewsPopups.BuildList, NewsPopups.ListRoute);
        builder.RegisterPopup(NewsPopups.ItemName, NewsPopups.BuildItem, NewsPopups.ItemRoute);
        builder.RegisterPopup(CustomisationScene.Name, CustomisationScene.Build, CustomisationScene.Route);
        builder.RegisterPopup(ChallengesScene.Name, ChallengesScene.Build, ChallengesScene.Route);
        builder.RegisterPopup(SeasonPassScene.Name, SeasonPassScene.Build, SeasonPassScene.Route);
        builder.RegisterPopup(CompetitionInfoPopup.Name, CompetitionInfoPopup.Build, CompetitionInfoPopup.Route);
        // The route comes from CompetitionService, and the home page opens the leaderboard by that
        // same constant.
        builder.RegisterPopup(LeaderboardScene.Name, LeaderboardScene.Build, CompetitionService.LeaderboardRoute);
        builder.RegisterPopup(CompetitionWeeklyPrizesScene.Name, CompetitionWeeklyPrizesScene.Build, CompetitionWeeklyPrizesScene.Route);
        // The home page's settings button repeats this route as a literal, so both must change
        // together.
        builder.RegisterPopup("Options", OptionsScene.Build, "/frontend/options");
        builder.RegisterPopup(RedeemPopup.Name, RedeemPopup.Build, RedeemPopup.Route);
        builder.RegisterPopup(ManagerScene.Name, ManagerScene.Build, ManagerScene.Route);
        builder.RegisterPopup(SupportPopup.Name, SupportPopup.Build, SupportPopup.Route);
        builder.RegisterPopup(LegalPopup.Name, LegalPopup.Build, LegalPopup.Route);
        builder.RegisterPopup(ConfirmAccountDeletePopup.Name, ConfirmAccountDeletePopup.Build, ConfirmAccountDeletePopup.Route);
        builder.RegisterPopup(NameChangePopup.Name, NameChangePopup.Build, NameChangePopup.Route);
        builder.RegisterPopup(AwardsPopup.Name, AwardsPopup.Build, AwardsPopup.Route);
        // One instance for the whole container, so that experience noted by one home page is still
        // known when the page is built anew.
        builder.RegisterType<SeenExperience>().SingleInstance();
        builder.RegisterType<CodesService>().As<ICodesService>().SingleInstance();
    }
}

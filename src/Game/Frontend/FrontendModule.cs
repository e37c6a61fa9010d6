using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Frontend.AccountDeletion;
using Fieldmark.Game.Frontend.Awards;
using Fieldmark.Game.Frontend.Codes;
using Fieldmark.Game.Frontend.Legal;
using Fieldmark.Game.Frontend.NameChange;
using Fieldmark.Game.Frontend.Options;
using Fieldmark.Game.Frontend.Support;

namespace Fieldmark.Game.Frontend;

/// <summary>Binds the tutorial, news, challenges, seasons and competition.</summary>
public sealed class FrontendModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(new SceneRouteInfo(FrontendScene.Route, FrontendScene.Name));
        builder.Register((IEnumerable<FrontendPage> pages) => new GameScene(FrontendScene.Name, () => FrontendScene.Build(pages)));
        builder.RegisterPage(FrontendTab.Home, PosterPage.Build);
        builder.RegisterPopup("Options", OptionsScene.Build, "/frontend/options");
        builder.RegisterPopup(SupportPopup.Name, SupportPopup.Build, SupportPopup.Route);
        builder.RegisterPopup(LegalPopup.Name, LegalPopup.Build, LegalPopup.Route);
        builder.RegisterPopup(ConfirmAccountDeletePopup.Name, ConfirmAccountDeletePopup.Build, ConfirmAccountDeletePopup.Route);
        builder.RegisterPopup(NameChangePopup.Name, NameChangePopup.Build, NameChangePopup.Route);
        builder.RegisterPopup(AwardsPopup.Name, AwardsPopup.Build, AwardsPopup.Route);
        builder.RegisterType<CodesService>().As<ICodesService>().SingleInstance();
    }
}

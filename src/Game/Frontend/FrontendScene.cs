using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Frontend.Manager;

namespace Fieldmark.Game.Frontend;

/// <summary>The home screen, with the pages that the areas have registered.</summary>
static class FrontendScene
{
    public const string Name = "Frontend", Route = "/frontend";

    /// <summary>To the upper end of the store, where all offers stand that anything speaks of.</summary>
    public static void GoToOffers(this INavigationService navigation) =>
        navigation.PushState(Route, new() { { "FrontendTab", FrontendTab.Store }, { "AtTop", true } });

    public static SceneObject Build(IEnumerable<FrontendPage> pages, IEnumerable<FrontendPreview> previews)
    {
        var view = new FrontendScreenViewModel(pages);
        // The pages cover the stage, and what is drawn behind them.
        view.Object.Insert(0, new Rehearsal(view, previews));
        // The pages' loaders lie below the view, so it is never hidden.
        return view.Named(Name)
            .And(new FrontendLocationLoader { ViewModel = view })
            .Children(ManagerAnnouncement.Chain(), new TooltipViewModel());
    }
}

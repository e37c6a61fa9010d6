/*
 * Builds the cards page around one CardsPagePopups, shared by the view's tutorials and the
 * location loader, so both work with the same panels. Open leads to the page by pushing the home
 * screen's route with the wanted tab among its parameters.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>The page of the home screen where the player looks after his cards.</summary>
static class CardsPage
{
    public static SceneObject Build()
    {
        var popups = new CardsPagePopups();
        var tutorials = popups.Tutorials();
        var view = new CardCollectionScreenViewModel { Tutorials = tutorials };
        foreach (var tutorial in tutorials)
            view.And(tutorial.Popup);
        return new CardCollectionScreenLocationLoader(popups) { ViewModel = view }.AsScene("Cards", popups);
    }

    public static void Open(INavigationService navigation, CardCollectionTab tab) =>
        navigation.PushState("/frontend", new() { { "FrontendTab", FrontendTab.Cards }, { "CardCollectionTab", tab } });
}

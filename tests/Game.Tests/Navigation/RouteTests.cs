/*
 * Checks the order and removal of routes in SceneRouteMapping, and that a button on a registered
 * scene navigates with its tab as a parameter.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Xunit;

namespace Fieldmark.Game.Tests.Navigation;

public class RouteTests
{
    [Fact]
    public void Routes_that_are_added_come_last_and_only_they_can_be_removed()
    {
        var routes = new SceneRouteMapping([new("/shop", "Shop")]);
        string SceneOf(string path) => routes.GetRouteInfoForURL(new Uri("game://host" + path), out _, new RecordingLogger()).Scene;

        // This pattern fits /shop as well, so its coming last is what keeps Shop in first place.
        routes.AddRoute("/:any", "Extra");
        Assert.Equal(("Shop", "Extra"), (SceneOf("/shop"), SceneOf("/else")));
        // Shop was given to the constructor, so this removal changes nothing.
        routes.RemoveRoute("/shop", "Shop");
        routes.RemoveRoute("/:any", "Extra");
        Assert.Equal(("Shop", SceneRouteMapping.FallBackScene), (SceneOf("/shop"), SceneOf("/else")));
    }

    [Fact]
    public void A_button_can_lead_to_a_page_of_the_home_screen()
    {
        var button = new Button();
        using var game = new TestGame(replace: services =>
            services.RegisterScene("door", () => new SceneObject("door", button.And(new FrontendTabButton(FrontendTab.Cards))), "/door"));
        var navigation = game.Get<INavigationService>();
        navigation.PushState("/door");
        game.StepUntil(() => button.Object.IsActiveInScene);
        game.Step();

        (string, object?) opened = default;
        // Listening begins after the door has been reached, so that opened holds what the click
        // caused.
        navigation.OnLocationChanged += (url, parameters) => opened = (url.AbsolutePath, parameters?.GetParam<FrontendTab>("FrontendTab"));
        button.Click();
        Assert.Equal(("/frontend", FrontendTab.Cards), opened);
    }
}

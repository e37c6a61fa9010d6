using Fieldmark.Client.Ui.Configured;
using Fieldmark.Game.Frontend.NameChange;

namespace Fieldmark.Game.Frontend;

/// <summary>The player's home.</summary>
static class FrontendScene
{
    public static SceneObject Build()
    {
        var view = new FrontendScreenViewModel();
        return new SceneObject("Frontend", view)
            .And(new FrontendLocationLoader { ViewModel = view })
            .And(new ConfigurablePopup("/frontend/popups/unlocked-name-change") { Url = NameChangePopup.Route });
    }
}

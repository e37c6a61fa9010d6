using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>The awards that a player has won.</summary>
static class AwardsPopup
{
    public const string Name = "AwardsPopup", Route = "/frontend/awards";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new AwardsSequencePopupLocationLoader { ViewModel = view });
    }

    static AwardItemContainerViewModel BuildView()
    {
        var items = new Grid { CellSize = new Vector2(264, 264), Spacing = new Vector2(24), Columns = 3 };
        var popup = Popup("awards.title", items);
        popup.CloseButton.And(new NavigationButton());
        return popup.With(new AwardItemContainerViewModel { Container = items.Object, Template = static () => new() });
    }

    [TestScene("awards-popup")]
    static SceneObject Try()
    {
        var view = BuildView();
        view.Model = AwardItemContainerModel.Example;
        return Page(new BlurBehind(), view);
    }
}

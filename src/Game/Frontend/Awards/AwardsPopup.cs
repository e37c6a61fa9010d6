/*
 * Ties the awards popup to its route: Build lets the loader supply the model, while Try sets the
 * example directly and needs no loader.
 */
namespace Fieldmark.Game.Frontend.Awards;

/// <summary>The awards that a player has won.</summary>
static class AwardsPopup
{
    public const string Name = "AwardsPopup", Route = "/frontend/awards";

    public static SceneObject Build() => new AwardsSequencePopupLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("awards-popup")]
    static SceneObject Try() => Page(new BlurBehind(), new AwardItemContainerViewModel { Model = AwardItemContainerModel.Example });
}

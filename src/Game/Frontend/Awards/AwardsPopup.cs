using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>The awards that a player has won.</summary>
static class AwardsPopup
{
    public const string Name = "AwardsPopup", Route = "/frontend/awards";

    public static SceneObject Build() => new SceneObject(Name, new AwardItemContainerViewModel().Out(out var view))
        .And(new AwardsSequencePopupLocationLoader { ViewModel = view });

    [TestScene("awards-popup")]
    static SceneObject Try() => Page(new BlurBehind(), new AwardItemContainerViewModel { Model = AwardItemContainerModel.Example });
}

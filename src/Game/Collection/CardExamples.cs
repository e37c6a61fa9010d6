using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection;

/// <summary>Cards for the test scenes, which have no backend.</summary>
static class CardExamples
{
    public static CardData Card => CardScenes.Quillard;

    /// <summary>Draws the picture of every card that the scene shows by now.</summary>
    public static SceneObject WithPictures(this SceneObject scene)
    {
        var picture = StandIns.Of(Card);
        foreach (var face in scene.FindAll<FullCardViewModel>())
            face.Art.Picture = picture;
        return scene;
    }

    public static SceneObject Over(ISceneItem popup)
    {
        popup.Object.Active = true;
        return Page(popup.Object).WithPictures();
    }
}

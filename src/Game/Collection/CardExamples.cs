using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection;

/// <summary>Cards for the test scenes, which have no backend.</summary>
static class CardExamples
{
    public static CardData Card => CardScenes.Quillard;

    public static SceneObject Over(ISceneItem popup)
    {
        popup.Object.Active = true;
        return Page(popup.Object).WithPicturesOf(Card);
    }
}

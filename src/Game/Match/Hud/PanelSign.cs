namespace Fieldmark.Game.Match.Hud;

/// <summary>Answers a press on a sign.</summary>
sealed class PanelSign(Action<SceneObject> pressed) : Component, IPointerPress
{
    public void OnPress(PointerData pointer)
    {
        this.PostSound(AudioIds.EVENTS.UI_CARD_TAP);
        pressed(Object);
    }
}

namespace Fieldmark.Game.Match.Hud;

/// <summary>Answers a press on a sign, or on a button that is off.</summary>
sealed class PanelSign(Action<SceneObject> pressed) : Component, IPointerPress
{
    public void OnPress(PointerData pointer) => pressed(Object);
}

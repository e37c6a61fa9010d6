namespace Fieldmark.Game.Frontend.Legal;

/// <summary>What lies behind the button for legal matters in the settings.</summary>
static class LegalPopup
{
    public const string Name = "LegalPopup", Route = "/frontend/legal";

    public static SceneObject Build() => new LegalPopupLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("legal-popup")]
    static SceneObject Try() => Page(new BlurBehind(), new LegalPopupViewModel());
}

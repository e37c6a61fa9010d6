namespace Fieldmark.Game.Frontend.Support;

/// <summary>What lies behind the button for help in the settings.</summary>
static class SupportPopup
{
    public const string Name = "SupportPopup", Route = "/frontend/support";

    public static SceneObject Build() => new SupportPopupLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("support-popup")]
    static SceneObject Try() => Page(new BlurBehind(), new SupportPopupViewModel());
}

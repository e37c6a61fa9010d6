namespace Fieldmark.Game.App.Start;

/// <summary>The screen that the game starts with, every time.</summary>
static class StartScene
{
    public static SceneObject Build() => new InitScreenLocationLoader { ViewModel = new() }.AsScene("Start");
}

namespace Fieldmark.Game.App.Start;

/// <summary>The screen that the game starts with, every time.</summary>
static class StartScene
{
    public static SceneObject Build()
    {
        var view = new InitScreenViewModel();
        return new SceneObject("Start", view).And(new InitScreenLocationLoader { ViewModel = view });
    }
}

using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The levels of the season pass with their rewards.</summary>
static class SeasonPassScene
{
    public const string Name = "SeasonPass", Route = "/frontend/season-pass";

    public static SceneObject Build() => new SceneObject(Name, new SeasonPassScreenViewModel().Out(out var view))
        .And(new SeasonPassScreenLocationLoader { ViewModel = view, NavigateBackOnError = true });

    [TestScene("season-pass")]
    static SceneObject Try()
    {
        var levels = new SeasonPassLevelContainerModel(Examples.Pass, claiming: null, static (_, _) => { });
        levels.StartingModelIndex = levels.HighestReached;
        return new SeasonPassScreenViewModel { Model = new(new(Examples.Pass) { ShowButton = true }, levels, static () => { }) };
    }
}

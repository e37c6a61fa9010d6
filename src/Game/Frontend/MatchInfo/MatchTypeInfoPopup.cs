using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.MatchInfo;

/// <summary>What lies behind the info button of a poster.</summary>
static class MatchTypeInfoPopup
{
    public const string Name = "MatchInfo", Route = "/frontend/match-info";

    public static SceneObject Build() => new SceneObject(Name, new MatchTypeInfoPopupViewModel().Out(out var view))
        .And(new MatchTypeInfoPopupLocationLoader { ViewModel = view });

    [TestScene("match-info")]
    static SceneObject Try() => Page(new MatchTypeInfoPopupViewModel { Model = new(MatchType.Friendly) });
}

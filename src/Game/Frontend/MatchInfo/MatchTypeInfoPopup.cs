namespace Fieldmark.Game.Frontend.MatchInfo;

/// <summary>What lies behind the info button of a poster.</summary>
static class MatchTypeInfoPopup
{
    public const string Name = "MatchInfo", Route = "/frontend/match-info";

    public static SceneObject Build() => new MatchTypeInfoPopupLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("match-info")]
    static SceneObject Try() => Page(new MatchTypeInfoPopupViewModel { Model = new(MatchType.Friendly) });
}

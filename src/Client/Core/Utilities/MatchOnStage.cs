namespace Fieldmark.Client.Core.Utilities;

/// <summary>Whoever would cover the screen asks this first: a match goes on below.</summary>
static class MatchOnStage
{
    public static bool IsInMatch(this Runtime runtime) => runtime.Scenes.Find("Match") != null;
}

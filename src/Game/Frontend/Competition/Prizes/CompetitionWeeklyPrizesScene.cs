namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>What the places of a week win, and where the player collects it when the week has ended.</summary>
static class CompetitionWeeklyPrizesScene
{
    public const string Name = "WeeklyPrizes", Route = "/frontend/competition-weekly-prizes";

    public static SceneObject Build() =>
        new SceneObject(Name, new WaitingPage().Out(out var waiting), new CompetitionWeeklyPrizesViewModel().Out(out var view))
            .And(new CompetitionWeeklyPrizesScreenLocationLoader { ViewModel = view, Waiting = waiting });

    [TestScene("weekly-prizes")]
    static SceneObject Try() => Try(place: 2, hasEnded: true);

    [TestScene("weekly-prizes-none")]
    static SceneObject TryLastPlace() => Try(place: 12, hasEnded: false);

    static CompetitionWeeklyPrizesViewModel Try(int place, bool hasEnded) =>
        new() { Model = new(Examples.Table(place), Examples.Nameplate, hasEnded, HasWon: hasEnded, static () => { }) };
}

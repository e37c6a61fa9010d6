using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>What the places of a week win, and where the player collects it when the week has ended.</summary>
static class CompetitionWeeklyPrizesScene
{
    public const string Name = "WeeklyPrizes", Route = "/frontend/competition-weekly-prizes";

    public static SceneObject Build() => new SceneObject(Name, new CompetitionWeeklyPrizesViewModel().Out(out var view))
        .And(new CompetitionWeeklyPrizesScreenLocationLoader { ViewModel = view });

    [TestScene("weekly-prizes")]
    static SceneObject Try() =>
        new() { Model = new(Examples.Table(2), Examples.Nameplate, ShowCollectButton: true, HasWon: true, static () => { }) };

    [TestScene("weekly-prizes-none")]
    static SceneObject TryLastPlace() =>
        new() { Model = new(Examples.Table(12), Examples.Nameplate, ShowCollectButton: false, HasWon: false, static () => { }) };
}

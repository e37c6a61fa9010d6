/*
 * Builds the name popup's scene from its loader, and two test pages that differ only in the lock.
 * Their model is fixed and its callbacks are empty, so pressing there changes no name. The lock is
 * given twice, because the nameplate gets a model of its own.
 */
namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>Where the player gives the team another name.</summary>
static class NameChangePopup
{
    public const string Name = "NameChangePopup", Route = "/frontend/name-change";

    public static SceneObject Build() => new NameChangeLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("name-change")]
    static SceneObject Try() => Try(locked: false);

    [TestScene("name-change-locked")]
    static SceneObject TryLocked() => Try(locked: true);

    static SceneObject Try(bool locked) => Page(new BlurBehind(), new NameChangePopupViewModel
    {
        Model = new(
            new()
            {
                Name = "Northgate Rovers", CompetitionActive = true, LeagueIndex = 4, Points = 27, Wins = 8, Draws = 3, Loses = 2,
                GoalDifference = 9, Locked = locked,
            },
            IsFtuePopup: false, locked, static () => { }, static () => { }, static () => { }),
    });
}

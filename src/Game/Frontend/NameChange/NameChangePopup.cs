using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>Where the player gives the team another name.</summary>
static class NameChangePopup
{
    public const string Name = "NameChangePopup", Route = "/frontend/name-change";

    /// <summary>As many letters as the backend takes.</summary>
    const int LongestName = 20;

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new NameChangeLocationLoader { ViewModel = view });
    }

    static NameChangePopupViewModel BuildView()
    {
        var field = Field("nameChange.hint");
        field.MaxLength = LongestName;
        var popup = Popup("nameChange.title",
            new PlayerNameplateViewModel { NameInput = field }.Out(out var nameplate),
            Gap(),
            new Row { Spacing = 20 }.Tall(104).Out(out var editing).Children(
                new SceneObject("Name", field.Fill(new Insets(0, 0, 0, 4))).Grow(),
                IconButton("shuffle", ButtonLook.RaisedOnPanel).Wide(140).Out(out var randomise)),
            Text("nameChange.locked", Letters.Condensed(40, Palette.Quiet)).Out(out var locked),
            Gap(),
            Button("nameChange.confirm").Tall(124).Out(out var confirm));
        popup.CloseButton.And(new NavigationButton());
        // The tutorial asks once, also when the backend has not answered yet.
        foreach (var button in (Button[])[confirm, popup.CloseButton])
            button.And(new CompleteFtueStageButton(FtueStages.UnlockedNameChangePopup, FtueStages.UnlockedStorePopup));
        var beside = new Button().And(new NavigationButton()).Fill();
        popup.Object.Insert(0, beside);
        return popup.With(new NameChangePopupViewModel
        {
            PlayerNameplateViewModel = nameplate,
            UnlockedObjects = [editing.Object, confirm.Object],
            LockedObjects = [locked.Object],
            ConfirmButton = confirm, RandomizeButton = randomise, CloseButton = popup.CloseButton, BackgroundButton = beside,
        });
    }

    [TestScene("name-change")]
    static SceneObject Try() => Try(locked: false);

    [TestScene("name-change-locked")]
    static SceneObject TryLocked() => Try(locked: true);

    static SceneObject Try(bool locked)
    {
        var view = BuildView();
        view.Model = new(
            new()
            {
                Name = "Northgate Rovers", CompetitionActive = true, LeagueIndex = 4, Points = 27, Wins = 8, Draws = 3, Loses = 2,
                GoalDifference = 9, Locked = locked,
            },
            IsFtuePopup: false, locked, static () => { }, static () => { }, static () => { });
        return Page(new BlurBehind(), view);
    }
}

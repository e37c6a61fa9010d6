/*
 * Lays out the page of a week's prizes once in the constructor, and Show then refits it to a
 * model. ShowCollectButton chooses between two layouts: with the collect button there is no back
 * button, the head moves left and the list ends higher. The container model makes the tickets, and
 * the note below them sums up how the player stands.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>A ticket for each step of the table that wins something.</summary>
public sealed class CompetitionWeeklyPrizesViewModel : ModelView<CompetitionWeeklyPrizesModel>
{
    const float ListTop = 386;

    readonly Label _leagueSubtitle = Text("", Letters.Condensed(36, Palette.Quiet));
    readonly Label _note = Text("", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre);
    readonly PlayerNameplateViewModel _playerNameplate = new();
    readonly Button _closeButton = IconButton("arrow-left");
    readonly RewardBracketContainerViewModel _rewardBracketContainer = new() { Template = static () => new() };
    readonly SceneObject _head, _list;

    public CompetitionWeeklyPrizesViewModel()
    {
        _head = new SceneObject("Head", Text("cup.prizes", Letters.Dela(64)).Tall(76), _leagueSubtitle.At(2, 78, 900, 48));
        _list = Scrolling(new Column { Spacing = 60, Padding = new Insets(32, 0, 32, 20) }
            .Children(_rewardBracketContainer.And(new Column { Spacing = 18 }), _note));
        this.Children(Page(
            _closeButton.And(new NavigationButton()).At(32, 40, 88, 88),
            _head,
            _playerNameplate.At(32, 196, 1016, 158),
            _list,
            CollectButton.At(40, 1744, 1000, 128)));
    }

    public Button CollectButton { get; } = Button("", textSize: 52);

    /// <summary>
    /// Reads Model at the moment of the press, so a single subscription serves whichever model is
    /// shown, and a press without one does nothing.
    /// </summary>
    protected override void Awake() => CollectButton.Clicked += () => Model?.OnCollectPressed();

    protected override void Show(CompetitionWeeklyPrizesModel model)
    {
        var (table, brackets) = (model.Table, model.RewardBracketContainerModel);
        _closeButton.Object.Active = !model.ShowCollectButton;
        // At 144 the head clears the back button, which ends at 32 + 88 = 120.
        _head.At(model.ShowCollectButton ? 40 : 144, 36, 900, 126);
        _leagueSubtitle.LocText = table == null
            ? "cup.weekOver"
            : new LocTextData("cup.weekInLeague", table.DisplayName, table.CurrentWeek, table.TotalWeekCount, table.CurrentLeague);
        _playerNameplate.Model = model.PlayerNameplateModel;
        // With the collect button the list ends at 1732, 12 above it, and is 1732 - 386 = 1346
        // tall.
        _list.At(0, ListTop, Stage.Width, (model.ShowCollectButton ? 1732 : Stage.Height) - ListTop);
        _rewardBracketContainer.Model = brackets;
        // The order counts: brackets are looked at only when there is a table, and the last three
        // texts need every step shown to be locked.
        _note.LocText = table == null ? "cup.noTable"
            : brackets.Models!.Any(bracket => !bracket.Locked) ? "cup.stepsBelow"
            : model.ShowCollectButton ? "cup.nothingWon"
            : model.HasPlayed ? "cup.nothingYet" : "cup.notPlayed";
        CollectButton.Object.Active = model.ShowCollectButton;
        CollectButton.Label().LocText = model.HasWon ? "cup.collect" : "cup.continue";
    }
}

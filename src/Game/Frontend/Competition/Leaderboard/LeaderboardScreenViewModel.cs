using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>The table, below the player's nameplate while the week is on and below its outcome when it has ended.</summary>
public sealed class LeaderboardScreenViewModel : ModelView<LeaderboardScreenModel>
{
    const float HeadHeight = 370;

    readonly Label _leagueTitle = Text("", Letters.Dela(64)), _leagueSubtitle = Text("", Letters.Condensed(36, Palette.Quiet));
    readonly Countdown _seasonTimer = new("left", Letters.Bold(36, Palette.Lamp), "clock-countdown", align: 1);
    readonly PlayerNameplateViewModel _playerNameplate = new();
    readonly LeaderboardBannerViewModel _banner = new();
    readonly LeaderboardBracketContainerViewModel _bracketContainer;
    readonly Label _noTable = Text("cup.noTable", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);
    readonly SceneObject _runningHead, _captions, _extendedCaptions;

    public LeaderboardScreenViewModel()
    {
        _captions = LeaderboardEntryViewModel.Captions(out _extendedCaptions);
        var brackets = new Column { Padding = new Insets(32, 0) };
        _bracketContainer = brackets.With(new LeaderboardBracketContainerViewModel { Container = brackets, Template = static () => new() });
        _runningHead = new SceneObject("Head",
            IconButton("arrow-left").And(new NavigationButton()).At(32, 40, 88, 88),
            _leagueTitle.At(144, 36, 520, 76),
            _leagueSubtitle.At(146, 114, 900, 48),
            _seasonTimer.At(668, 50, 380, 52),
            _playerNameplate.At(32, 196, 1016, 158));
        this.Children(Page(
            _runningHead,
            _banner.Tall(HeadHeight),
            _captions.At(32, 384, 1016, 44),
            Scrolling(brackets).At(0, 428, Stage.Width, 1304),
            _noTable.At(140, 800, 800, 200),
            PrizesButton.At(40, 1744, 1000, 128)));
    }

    public Button PrizesButton { get; } = Button("", textSize: 52);

    protected override void Awake() => PrizesButton.Clicked += () => Model?.OnPrizesPressed?.Invoke();

    protected override void Show(LeaderboardScreenModel model)
    {
        var table = model.Table;
        var hasEnded = model.BannerModel != null;
        var week = table == null
            ? "cup.weekOver"
            : new LocTextData("cup.weekOf", table.DisplayName, table.CurrentWeek, table.TotalWeekCount);
        (_runningHead.Active, _banner.Object.Active) = (!hasEnded, hasEnded);
        _leagueTitle.LocText = new("nameplate.league", table?.CurrentLeague);
        _leagueSubtitle.LocText = _banner.Week.LocText = week;
        _seasonTimer.Model = Countdown.Until(table?.WeekEnd);
        _playerNameplate.Model = model.PlayerNameplateModel;
        _banner.Model = model.BannerModel;
        (_captions.Active, _noTable.Object.Active) = (table != null, table == null);
        _extendedCaptions.Active = table?.IsExtendedStats == true;
        _bracketContainer.Model = new(table);
        PrizesButton.Object.Active = model.ShowPrizesButton;
        PrizesButton.Label().LocText = !hasEnded ? "cup.viewPrizes" : model.HasWon ? "cup.yourPrizes" : "cup.continue";
    }
}

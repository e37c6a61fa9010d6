/*
 * Lays out the table screen and fits it to each model. The constructor puts the pieces in place;
 * Show then stacks head, nameplate, captions and list from the top down, since the head is taller
 * with a banner, and hides what a missing table leaves empty. Update scrolls once to the player's
 * own row. The prizes button is public because the loader lends it the back key.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>The table below the player's nameplate. Who goes up or down reads that first, in place of the league's name.</summary>
public sealed class LeaderboardScreenViewModel : ModelView<LeaderboardScreenModel>
{
    const float TitleHeight = 196, NameplateHeight = 158, CaptionsHeight = 44;

    readonly Label _leagueTitle = Text("", Letters.Dela(64)), _leagueSubtitle = Text("", Letters.Condensed(36, Palette.Quiet));
    readonly Countdown _seasonTimer = new("left", Letters.Bold(36, Palette.Lamp), "clock-countdown", align: 1) { Over = "cup.fullTime" };
    readonly PlayerNameplateViewModel _playerNameplate = new();
    readonly LeaderboardBannerViewModel _banner = new();
    readonly LeaderboardBracketContainerViewModel _bracketContainer = new() { Template = static () => new() };
    readonly Label _noTable = Text("cup.noTable", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);
    readonly SceneObject _closeButton = IconButton("arrow-left").And(new NavigationButton());
    readonly SceneObject _titles, _captions, _extendedCaptions;
    readonly ScrollView _list;
    int _frames;

    public LeaderboardScreenViewModel()
    {
        _captions = LeaderboardEntryViewModel.Captions(out _extendedCaptions);
        _titles = new SceneObject("Titles", _leagueTitle.Tall(76), _leagueSubtitle.At(2, 78, 900, 48));
        _list = Scrolling(_bracketContainer.And(new Column { Padding = new Insets(32, 0) }));
        this.Children(Page(
            _closeButton.At(32, 40, 88, 88),
            _titles,
            _seasonTimer.At(668, 50, 380, 52),
            _playerNameplate,
            _banner.At(0, 0, Stage.Width, LeaderboardBannerViewModel.Height),
            _captions,
            _list,
            _noTable.At(140, 800, 800, 200),
            PrizesButton.At(40, 1744, 1000, 128)));
    }

    public Button PrizesButton { get; } = Button("", textSize: 52);

    /// <summary>
    /// Looks the model up at the press, so a later model brings its own action without a new
    /// handler.
    /// </summary>
    protected override void Awake() => PrizesButton.Clicked += () => Model?.OnPrizesPressed?.Invoke();

    /// <summary>Whoever goes down stands at the end of the table: once the rows have their places, his own comes into view.</summary>
    protected override void Update()
    {
        // Counts only frames that have a table: the first raises _frames to 1 and returns, the
        // second to 2 and goes on, and later ones stop at once. As it is never reset, new tables
        // don't move the list again.
        if (Model?.Table == null || _frames > 1 || ++_frames < 2)
            return;
        var own = _list.Object.FindAll<LeaderboardEntryViewModel>().FirstOrDefault(row => row.IsLive && row.Model!.Entry.IsPlayer);
        if (own != null)
            _list.Show(own, margin: 20);
    }

    protected override void Show(LeaderboardScreenModel model)
    {
        var table = model.Table;
        var hasBanner = model.ShowPromotedRelegatedBanner;
        var head = hasBanner ? LeaderboardBannerViewModel.Height + 28 : TitleHeight;
        // With a banner the head is 340 + 28 = 368 and top is 556; without one they are 196 and
        // 384.
        var top = head + NameplateHeight + 30;
        _closeButton.Active = model.ShowCloseButton;
        // The titles move left when there is no close button. Beside one they end at 144 + 520 =
        // 664, just short of the timer at 668.
        _titles.At(model.ShowCloseButton ? 144 : 40, 36, table == null ? 900 : 520, 126);
        _leagueTitle.LocText = table == null ? "cup.weekOver" : new LocTextData("nameplate.league", table.CurrentLeague);
        var week = table == null
            ? (LocTextData?)null
            : new LocTextData("cup.weekOf", table.DisplayName, table.CurrentWeek, table.TotalWeekCount);
        _leagueSubtitle.LocText = week;
        _seasonTimer.Model = Countdown.Until(table?.WeekEnd);
        _titles.Active = _seasonTimer.Object.Active = !hasBanner;
        _playerNameplate.At(32, head, 1016, NameplateHeight).Model = model.PlayerNameplateModel;
        _banner.Object.Active = hasBanner;
        _banner.Model = model.BannerModel;
        _banner.Week = week ?? "cup.weekOver";
        _captions.At(32, top, 1016, CaptionsHeight);
        // Ends at 1732 whatever the head, 12 above the prizes button. With a banner it starts at
        // 600 and is 1132 high.
        _list.At(0, top + CaptionsHeight, Stage.Width, 1732 - top - CaptionsHeight);
        (_captions.Active, _noTable.Object.Active) = (table != null, table == null);
        _extendedCaptions.Active = table?.IsExtendedStats == true;
        _bracketContainer.Model = new(table);
        PrizesButton.Object.Active = model.ShowPrizesButton;
        // While the week is on it offers a view of the prizes; afterwards it names the player's
        // own, or just continues if there are none.
        PrizesButton.Label().LocText = model.ShowCloseButton ? "cup.viewPrizes" : model.HasWon ? "cup.yourPrizes" : "cup.continue";
    }
}

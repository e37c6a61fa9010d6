/*
 * Lays out the home page and keeps its four posters and the mode selector in step. Show deals the
 * parts of a new model out to the panels and leaves the scroller where it is. Moves to a poster go
 * through ShowMode, whether they come from the selector, the manager's highlights, the loader or a
 * pending mode that Update finds ready. Scrolling by hand works the other way: the selector
 * follows the scroller.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Rewards;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Frontend.Manager;
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Frontend.Home;

/// <summary>The nameplate, the ticket of the season, and a poster for each way to play.</summary>
public sealed class HomeScreenViewModel : ModelView<HomeScreenModel>
{
    /// <summary>
    /// The same height that the nameplate is given in the layout below.
    /// </summary>
    readonly PlayerNameplateViewModel _playerNameplate = new(196);
    readonly SeasonPassSummaryViewModel _seasonPassSummary = new();
    readonly Button _settingsButton = IconButton("gear-six"), _newsButton = IconButton("newspaper");
    readonly AcademyMatchPanelViewModel _academyMode = new();
    readonly TrainingMatchPanelViewModel _trainingMode = new();
    readonly FriendlyMatchPanelViewModel _friendlyMode = new();
    readonly CompetitiveMatchPanelViewModel _competitiveMode = new();
    /// <summary>
    /// The captions must stand in the order of MatchType too, because the selector's index is cast
    /// to it.
    /// </summary>
    readonly Selector _selector = Selector("home.modes.academy", "home.modes.training", "home.modes.friendly", "home.modes.competitive");
    readonly PaginatedScroller _scroller;

    /// <summary>In the order of <see cref="MatchType"/>.</summary>
    readonly SceneObject[] _posters;

    public HomeScreenViewModel()
    {
        // ShowMode uses the mode's number as an index here and Mode turns the index back, so a
        // poster out of place would show the wrong game.
        _posters = [_academyMode, _trainingMode, _friendlyMode, _competitiveMode];
        _scroller = new PaginatedScroller(SKRect.Create(32, 604, 1016, 1092), _posters);
        _scroller.Scrolled += () => _selector.Follow(_scroller.Place);
        // The manager's marks are placed by hand over what they point at. The selector's 1016
        // split in four gives 254 each, so the third caption, friendly, begins at 32 + 2 × 254 =
        // 540. Whoever moves the selector or the scroller must move the marks as well.
        this.Children(Page(
            new SceneObject("nameplate", _playerNameplate).At(32, 36, 872, 196).And(RewardTarget.ForPoints())
                .And(new ManagerHighlightObject("nameplate")),
            _settingsButton.Named("Settings").At(928, 36, 120, 94),
            _newsButton.Named("News").At(928, 138, 120, 94),
            _seasonPassSummary.Named("season-ticket").At(32, 256, 1016, 212).And(new ManagerHighlightObject("season-ticket")),
            _selector.At(32, 496, 1016, 84),
            _scroller.Named("match-panel"),
            new ManagerHighlightObject("poster-competitive") { Highlighted = () => ShowMode(MatchType.Competitive, instant: true) }
                .At(32, 604, 1016, 1092),
            new ManagerHighlightObject("home-play").At(502, 1550, 508, 116),
            new ManagerHighlightObject("mode-friendly") { Highlighted = () => ShowMode(MatchType.Friendly, instant: false) }
                .At(540, 496, 254, 84)));
    }

    /// <summary>The mode to show as soon as its poster can be seen.</summary>
    public MatchType? SnapToModePending { get; set; }

    /// <summary>The mode whose poster is in view.</summary>
    public MatchType Mode => (MatchType)Array.IndexOf(_posters, _scroller.FocusedChild);

    public void ShowMode(MatchType mode, bool instant)
    {
        // Any deliberate move cancels a waiting one, or the next Update would pull the player away
        // again.
        SnapToModePending = null;
        _scroller.ScrollTo(_posters[(int)mode], instant);
    }

    /// <summary>Ends when the lock of the cup has gone. New models don't disturb it.</summary>
    public Task PlayUnlock()
    {
        // Jumps without sliding, so that the poster is in view before its lock starts to open.
        ShowMode(MatchType.Competitive, instant: true);
        return _competitiveMode.PlayUnlock();
    }

    protected override void Awake()
    {
        // The model is looked up at the press, so the newest actions run; before the first model
        // nothing happens.
        _settingsButton.Clicked += () => Model?.OnSettingsClicked?.Invoke();
        _newsButton.Clicked += () => Model?.OnNewsClicked?.Invoke();
        _selector.Changed += mode => ShowMode((MatchType)mode, instant: false);
    }

    protected override void Update()
    {
        // Tried on each update until the poster is active. A mode outside the four finds no poster
        // and stays pending; ShowMode clears the mode, so the jump happens once.
        if (SnapToModePending is { } mode && _posters.ElementAtOrDefault((int)mode)?.Active == true)
            ShowMode(mode, instant: true);
    }

    protected override void Show(HomeScreenModel model)
    {
        _playerNameplate.Model = model.NameplateModel;
        _seasonPassSummary.Model = model.SeasonPassSummary;
        _academyMode.Model = model.AcademyMatchPanel;
        _trainingMode.Model = model.TrainingMatchPanel;
        _friendlyMode.Model = model.FriendlyMatchPanel;
        _competitiveMode.Model = model.CompetitiveMatchPanel;
        _newsButton.Object.Active = model.NewsExists;
        // With news the two buttons share the nameplate's height of 196: 94, a gap of 8, and 94.
        // Without news the settings button fills it alone.
        _settingsButton.At(928, 36, 120, model.NewsExists ? 94 : 196);
    }
}

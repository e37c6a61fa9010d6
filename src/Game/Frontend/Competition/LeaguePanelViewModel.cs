/*
 * Shows league and points while the cup is on, with a button to the table. The timer is made and
 * filled here but is no child of this view: its owner has to place it, and it can count down to
 * the start while the rest is hidden.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Frontend.Competition;

/// <summary>League and points at the top of the cup's poster, and the way to the table.</summary>
public sealed class LeaguePanelViewModel : ModelView<LeaguePanelModel>
{
    readonly Label _leagueNameText = Text("", Letters.Figures(52, Palette.Ink)), _pointsText = Text("", Letters.Figures(52, Palette.Ink));
    readonly Button _leaderboardButton = IconButton("ranking", ButtonLook.Chalk);
    readonly SceneObject _leagueInfoLayout;

    public LeaguePanelViewModel()
    {
        var divider = new Box { Colour = Palette.LampLip }.Sized(4, 52);
        _leagueInfoLayout = Pieces.Chip(Palette.Lamp, 0, 0, 84, Icon("trophy", 46, Palette.Ink), _leagueNameText, divider, _pointsText);
        _leaderboardButton.Named("Table").And(new ConfigurableObject("/frontend/buttons/competition-mode-leaderboard"));
        this.Children(_leagueInfoLayout.And(RewardTarget.ForPoints()), _leaderboardButton.Centred(84, 90, 1, x: -42));
    }

    /// <summary>Counts down to the start or the end. The poster gives it its place.</summary>
    public Countdown Timer { get; } = new("cupEnds", Letters.Condensed(38, Palette.Quiet));

    protected override void Awake() => _leaderboardButton.Clicked += () => Model?.OnLeaderboardButtonClicked?.Invoke();

    protected override void Show(LeaguePanelModel model)
    {
        // Outside the cup the labels below are still filled, with zeros, but stay hidden.
        _leagueInfoLayout.Active = _leaderboardButton.Object.Active = model.IsActive;
        _leagueNameText.LocText = new("nameplate.league", model.LeagueIndex);
        _pointsText.LocText = new("cup.points", model.Points);
        Timer.Wording = model.IsActive ? "cupEnds" : "starts";
        // The build-up timer is set only before the start, so it gives way to the time left once
        // the cup is on. With no cup both are null.
        Timer.Model = model.BuildUpTimerModel ?? model.TimeRemainingTimerModel;
    }
}

/*
 * Fills the cup's poster with season, league and energy, and locks it until enough matches are
 * played. Show spreads the model over the panels and decides whether the lock is there. PlayUnlock
 * holds the play button back while the lock opens, then shows the current model again. Show may
 * run in the meantime, so it asks Lock.IsOpening, as does the click on the lock.
 */
using Fieldmark.Art;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Game.Frontend.Competition;
using Fieldmark.Game.Frontend.Seasons;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The poster of the cup: league, week and energy, and the lock that friendly matches open.</summary>
public sealed class CompetitiveMatchPanelViewModel : MatchPanelViewModel<CompetitiveMatchPanelModel>
{
    readonly SeasonNameplateViewModel _seasonPanel = new();
    readonly LeaguePanelViewModel _leaguePanel = new();
    readonly EnergyViewModel _energyPanel = new();
    readonly Button _lockButton = new();

    public CompetitiveMatchPanelViewModel() : base(
        "home.modes.competitive", ColourRun.Dusk,
        new Figure(PosterCast.Defender, 785, 610, 1.16f), new Figure(PosterCast.Striker, 355, 530, 1.2f))
    {
        Subtitle(SideBySide(10, _seasonPanel, _leaguePanel.Timer));
        Configure("competition-mode");
        Lock.And(_lockButton).And(new ButtonAudio()).And(new PressLook());
        this.Children(_leaguePanel.At(36, 36, 844, 90), _energyPanel.At(42, 952, 420, 112));
    }

    public async Task PlayUnlock()
    {
        // This button lies where that of the friendlies was a moment ago, and who presses it may still mean those.
        var way = MatchButton.Object.Get<ConfigurableObject>()!;
        way.Interactable = false;
        await Lock.Open();
        if (IsDestroyed)
            return;
        way.Interactable = null;
        // Open ends by hiding the lock; showing the current model again puts it back if matches
        // are still missing.
        if (Model != null)
            Show(Model);
    }

    protected override void Awake()
    {
        base.Awake();
        _lockButton.Clicked += () =>
        {
            if (!Lock.IsOpening)
                Model?.OnLockedButtonClicked?.Invoke();
        };
    }

    protected override void Show(CompetitiveMatchPanelModel model)
    {
        _seasonPanel.Model = model.SeasonNameplate;
        _leaguePanel.Model = model.LeaguePlate;
        _leaguePanel.Object.Active = model.ShowInfoPanel;
        InfoButton.Object.Active = model.ShowInfoButton;
        _energyPanel.Model = model.CompetitionEnergy;
        _energyPanel.Object.Active = model.CompetitionEnergy != null && model.ShowEnergyPanel;
        // Without a lock status this is 0 of 0, which counts as open. With 2 of 3 played the lock
        // is there; 5 of 3 would read as 3 of 3.
        var (played, required) = model.LockStatus ?? new(0, 0);
        Lock.Reason = new("home.cup.locked", Values(("played", Math.Min(played, required)), ("required", required)));
        // A model that no longer asks for the lock may arrive while it opens. Switching it off
        // then would give the picture its colours back at once.
        Lock.Object.Active = Lock.IsOpening || played < required;
    }
}

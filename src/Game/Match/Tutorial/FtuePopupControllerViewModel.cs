using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>Says what a lesson has to say about no control in particular, and holds the match until it is read.</summary>
public sealed class FtuePopupControllerViewModel : Component, IAnimatedViewModel<FtuePopupControllerModel?>
{
    /// <summary>The cues with a hint.</summary>
    static readonly string[] TooltipPopups =
        ["possessionIntroRework", "energyIntroRework", "opponentGoalkeeper", "underPressure", "freePlay"];

    /// <summary>What is reported when the panel or the hint of a cue was read.</summary>
    static readonly Dictionary<string, string> Reports = new()
    {
        ["matchIntro"] = "match_info",
        ["groundGained"] = "ground_info",
        ["fastPhaseIntro"] = "fast_phase_info",
        ["possessionIntroRework"] = "possession_info",
        ["energyIntroRework"] = "energy_info",
        ["freePlay"] = "free_play",
    };

    /// <summary>The cues at which the manager comes to the touchline, and what he says.</summary>
    static readonly Dictionary<string, string> ManagerSequences = new() { ["matchRules"] = "match-rules" };

    /// <summary>The cues that explain a rule on a panel.</summary>
    readonly Dictionary<string, FtuePopupViewModel> _popups = ((string[])["matchIntro", "groundGained", "fastPhaseIntro"])
        .ToDictionary(cue => cue, cue => new FtuePopupViewModel($"academy.{cue}.title", $"academy.{cue}.text"));

    ITooltipService? _tooltipService;
    IFtueService? _ftueService;
    IManagerService? _managerService;

    public FtuePopupControllerViewModel() => this.Children([.. _popups.Values.Select(static popup => popup.Object)]);

    /// <summary>What the next hint points at while it is active.</summary>
    public SceneObject? Target { get; init; }

    public FtuePopupControllerModel? Model { get; set; }

    public async Task TransitionToModel(FtuePopupControllerModel? newModel)
    {
        if (newModel?.PopupId is { } cue)
        {
            var report = Reports.GetValueOrDefault(cue, "");
            if (_popups.TryGetValue(cue, out var popup))
                await Show(popup, report);
            if (TooltipPopups.Contains(cue) && _tooltipService?.CreateTooltip($"academy.{cue}", report) is { } hint)
                await (Target is { Active: true } ? hint.WithTarget(Target) : hint.Popup()).Block();
            if (ManagerSequences.TryGetValue(cue, out var sequence) && _managerService != null)
            {
                _managerService.ShowManager(sequence, uiCommandId: "");
                await _managerService.WaitForSequenceComplete().WaitAsync(Destroyed);
            }
        }
        Model = newModel ?? Model;
    }

    void Initialise(ITooltipService? tooltipService, IFtueService? ftueService, IManagerService? managerService) =>
        (_tooltipService, _ftueService, _managerService) = (tooltipService, ftueService, managerService);

    async Task Show(FtuePopupViewModel popup, string report)
    {
        var isClosed = false;
        popup.Model = new FtuePopupModel { OnClosed = Close };
        popup.Object.Active = true;
        await Runtime.Frames.Until(() => isClosed, Destroyed);
        popup.Object.Active = false;

        void Close()
        {
            if (isClosed)
                return;
            isClosed = true;
            if (report.Length > 0)
                _ftueService?.SendFtueStageCompleteEvent(report);
        }
    }
}

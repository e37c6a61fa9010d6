using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>Says what a lesson has to say about no control in particular, and holds the match until it is read.</summary>
public sealed class FtuePopupControllerViewModel : Component, IAnimatedViewModel<FtuePopupControllerModel?>
{
    /// <summary>The cues with a hint, and what is reported when it was read.</summary>
    static readonly Dictionary<string, string> TooltipPopups = new()
    {
        ["possessionIntroRework"] = "possession_info",
        ["energyIntroRework"] = "energy_info",
        ["opponentGoalkeeper"] = "",
        ["underPressure"] = "",
        ["freePlay"] = "free_play",
    };

    /// <summary>The cues at which the manager comes to the touchline, and what he says.</summary>
    static readonly Dictionary<string, string> ManagerSequences = new() { ["matchRules"] = "match-rules" };

    /// <summary>The cues that explain a rule on a panel.</summary>
    readonly Dictionary<string, FtuePopupViewModel> _popups = ((string[])["matchIntro", "groundGained", "fastPhaseIntro"])
        .ToDictionary(cue => cue, cue => new FtuePopupViewModel($"academy.{cue}.title", $"academy.{cue}.text"));

    ITooltipService? _tooltipService;
    IManagerService? _managerService;

    public FtuePopupControllerViewModel() => this.Children([.. _popups.Values.Select(static popup => popup.Object)]);

    /// <summary>What the next hint points at while it is active.</summary>
    public SceneObject? Target { get; init; }

    public FtuePopupControllerModel? Model { get; set; }

    public async Task TransitionToModel(FtuePopupControllerModel? newModel)
    {
        if (newModel?.PopupId is { } cue)
        {
            if (_popups.TryGetValue(cue, out var popup))
                await Show(popup);
            if (TooltipPopups.TryGetValue(cue, out var report) && _tooltipService?.CreateTooltip($"academy.{cue}", report) is { } hint)
                await (Target is { Active: true } ? hint.WithTarget(Target) : hint.Popup()).Block();
            if (ManagerSequences.TryGetValue(cue, out var sequence) && _managerService != null)
            {
                _managerService.ShowManager(sequence, uiCommandId: "");
                await _managerService.WaitForSequenceComplete().WaitAsync(Destroyed);
            }
        }
        Model = newModel ?? Model;
    }

    void Initialise(ITooltipService? tooltipService, IManagerService? managerService) =>
        (_tooltipService, _managerService) = (tooltipService, managerService);

    async Task Show(FtuePopupViewModel popup)
    {
        var isClosed = false;
        popup.Model = new FtuePopupModel { OnClosed = () => isClosed = true };
        popup.Object.Active = true;
        await Runtime.Frames.Until(() => isClosed, Destroyed);
        popup.Object.Active = false;
    }
}

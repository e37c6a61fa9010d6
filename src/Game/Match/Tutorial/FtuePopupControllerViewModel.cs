using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>Says what a lesson has to say about no control in particular, and holds the match until it is read.</summary>
public sealed class FtuePopupControllerViewModel : Component, IAnimatedViewModel<FtuePopupControllerModel?>
{
    static readonly string[] TooltipPopups = ["possessionIntroRework", "energyIntroRework"];

    ITooltipService? _tooltipService;

    public FtuePopupControllerModel? Model { get; set; }

    public async Task TransitionToModel(FtuePopupControllerModel? newModel)
    {
        if (newModel?.PopupId is { } cue && TooltipPopups.Contains(cue) && _tooltipService != null)
            await _tooltipService.CreateTooltip($"academy.{cue}").Popup().Block();
        Model = newModel;
    }

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;
}

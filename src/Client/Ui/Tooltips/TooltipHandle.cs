using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>What a control keeps of the hint that it has shown.</summary>
public sealed class TooltipHandle(ITooltipService service, TooltipConfig config, IFtueService ftueService)
{
    public LocalizedString GetText() => config.Text;

    public void Clear() => service.ClearTooltip(config);

    /// <summary>Reports the step of the tutorial that the hint names, if it names one.</summary>
    public void SendFtueEvent()
    {
        if (config.EventParam.Length > 0)
            ftueService.SendFtueStageCompleteEvent(config.EventParam);
    }
}

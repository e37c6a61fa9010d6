namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>What a control keeps of the hint that it has shown.</summary>
public sealed class TooltipHandle(ITooltipService service, TooltipConfig config)
{
    public TooltipConfig Config => config;

    public void Clear() => service.ClearTooltip(config);
}

using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.Platform.Adverts;

/// <summary>Shows an advert at once; its button tells by its colour whether there is one.</summary>
static class IronSourceCheats
{
    [CheatGUI("Services")]
    static void ShowAd(IIronSourceService ironSourceService)
    {
        const string placement = "cheat_menu";
        var colour = ironSourceService.IsRewardedVideoAvailableForPlacement(placement) ? Palette.Go : Palette.Error;
        ImGui.PushStyleColor(ImGuiCol.Text, new Vector4(colour.Red, colour.Green, colour.Blue, 255) / 255);
        var isPressed = ImGui.Button("Show Ad");
        ImGui.PopStyleColor();
        if (isPressed)
            ironSourceService.PlayRewardedVideo(placement);
    }
}

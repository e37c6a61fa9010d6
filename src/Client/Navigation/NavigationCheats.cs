/*
 * Draws the length of the history and two buttons on one row, which step through it as the
 * player's own navigation would.
 */
using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.Navigation;

/// <summary>The history in the developer menu.</summary>
static class NavigationCheats
{
    [CheatGUI("Navigation")]
    static void NavigationGUI(INavigationService navService)
    {
        ImGui.Text($"History ({navService.Length})");
        ImGui.SameLine();
        if (ImGui.Button("<"))
            navService.Back();
        ImGui.SameLine();
        if (ImGui.Button(">"))
            navService.Forward();
    }
}

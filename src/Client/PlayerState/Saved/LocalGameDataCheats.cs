/*
 * Draws a developer page that copies the saved file to the clipboard and spoils or clears the
 * Apple sign-in data, through setters that publish and save each change.
 */
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>The saved data in the developer menu.</summary>
static class LocalGameDataCheats
{
    [CheatGUI("Data")]
    static void CheatGUI(ILocalGameDataService data, PersistentStore store, Runtime runtime)
    {
        // Reads the file itself, so a change not yet written is missing.
        if (ImGui.Button("Copy savedata.sav to clipboard"))
            runtime.Device.Clipboard = File.ReadAllText(Path.Join(store.InternalStorage, LocalGameDataService.LocalGameDataFilename));
        if (ImGui.Button("Invalidate Apple Login Token"))
            data.AppleSignInUserToken += "invaidated";
        if (ImGui.Button("Clear Apple Login Data"))
            (data.AppleSignInUserId, data.AppleSignInUserToken) = (null, null);
    }
}

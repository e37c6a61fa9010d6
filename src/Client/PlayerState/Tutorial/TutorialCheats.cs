/*
 * Draws two panels of the developer menu with ImGui, where a button is drawn and its click is
 * handled in the same call. One panel completes stages through the tutorial service, the other
 * starts an academy match again by navigating to matchmaking with its identifier.
 */
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Navigation;
using ImGuiNET;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>The tutorial and its matches in the developer menu.</summary>
static class TutorialCheats
{
    [CheatGUI("FTUE")]
    static void StagesGUI(IFtueService ftueService)
    {
        ImGui.TextWrapped(
            "These do not set anything on the server and are just for enabling game elements which would not normally be disabled");
        var isCompleted = false;
        // Subscribes and disposes at once to read the current list. Before the stages are loaded
        // nothing arrives, and isCompleted stays false.
        ftueService.FtueStagesCompleted.Subscribe(stages => isCompleted = stages.Contains(FtueStages.AcademyCompleted)).Dispose();
        if (ImGui.Button(isCompleted ? "Academy Completed!" : "Complete Academy") && !isCompleted)
            ftueService.CompleteFtueStage(FtueStages.AcademyCompleted);
        if (ImGui.Button("Complete all FTUE"))
            ftueService.CompleteAllFtueStages();
    }

    [CheatGUI("Academy Mode")]
    static void AcademyGUI(
        CheatMenu cheatMenu, IFrontendService frontendService, INavigationService navigationService, IMusicService musicService)
    {
        // Without an academy the list is empty and no button appears.
        foreach (var stage in frontendService.AcademyStagesChanged.Value ?? [])
        {
            if (!ImGui.Button($"Replay {stage.Id}"))
                continue;
            musicService.StopMenuMusic();
            navigationService.PushState("/matchmaking/Academy", new() { { "FtueId", stage.Id } });
            cheatMenu.Enabled = false;
        }
    }
}

/*
 * Draws a slider and three buttons, each of which sends its type of reward with the chosen amount
 * and closes the menu.
 */
using Fieldmark.Client.Kit.Cheats;
using ImGuiNET;

namespace Fieldmark.Client.PlayerState;

/// <summary>Small rewards to order, in the developer menu.</summary>
static class RewardCheats
{
    /// <summary>
    /// Kept between calls, because the slider reads and writes it each time the menu is drawn.
    /// </summary>
    static int _amount;

    [CheatGUI("Basic Rewards")]
    static void CheatGUI(CheatMenu cheatMenu, IBasicRewardController controller)
    {
        ImGui.SliderInt("Amount", ref _amount, 0, 1000);
        Offer("Challenge Claimed", BasicRewardType.ChallengeClaimed);
        Offer("Competition Score Gained", BasicRewardType.CompetitionScoreGained);
        Offer("Competition Score Lost", BasicRewardType.CompetitionScoreLost);

        void Offer(string label, BasicRewardType type)
        {
            if (!ImGui.Button(label))
                return;
            // The sign stays as it is, even for a lost score.
            controller.SendBasicReward(type, _amount);
            cheatMenu.Enabled = false;
        }
    }
}

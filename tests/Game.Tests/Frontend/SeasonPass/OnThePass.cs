/*
 * Finds a row on the pass by the XP it stands for, and in that row the free reward first and the
 * paid one second.
 */
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Tests.Frontend.SeasonPass;

/// <summary>What a player finds on the season pass.</summary>
static class OnThePass
{
    public static SeasonPassLevelViewModel LevelAt(this TestGame game, int xp) =>
        game.See<SeasonPassLevelViewModel>(row => row.Model!.Level == xp);

    public static SeasonPassRewardViewModel RewardAt(this TestGame game, int xp, bool isPaid) =>
        game.LevelAt(xp).Object.FindAll<SeasonPassRewardViewModel>().ElementAt(isPaid ? 1 : 0);
}

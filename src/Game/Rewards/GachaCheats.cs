/*
 * Puts buttons into the developer menu that open the reward screen on sample rewards. Each button
 * comes with a function that builds its list, so nothing is built until it is pressed. The list
 * then goes to the reward screen's route as a navigation parameter, and the menu closes.
 */
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Rewards.Screen;
using ImGuiNET;

namespace Fieldmark.Game.Rewards;

/// <summary>Rewards to look at, in the developer menu. The player doesn't get them.</summary>
static class GachaCheats
{
    static SingleRewardData Card => new(CardData.Example, 0);

    [CheatGUI("Rewards")]
    static void CheatGUI(CheatMenu cheatMenu, INavigationService navigation)
    {
        Offer("Show all tiers", AllTiers);
        Offer("Show all types", AllTypes);
        Offer("10 Packs - 5 Cards", static () => Packs(10, 5));
        Offer("30 Packs - 10 Cards (May crash device)", static () => Packs(30, 10));

        void Offer(string label, Func<List<BundleRewardData>> rewards)
        {
            // ImGui draws the button in this very call and returns true only in the frame of the
            // press, so on other frames the method ends here.
            if (!ImGui.Button(label))
                return;

            // The key has to match the one under which GachaRewardsService hands over its rewards,
            // as both open the same route.
            navigation.PushState(GachaRewardsScene.Route, new Parameters { { "BundleRewards", rewards() } });
            cheatMenu.Enabled = false;
        }
    }

    static List<BundleRewardData> AllTiers()
    {
        // The second argument is a count, but from a start of 1 it is also the last value, so
        // Tier9 is included.
        var cards = Enumerable.Range(1, (int)CardTier.Tier9).Select(tier => CardData.GetExampleWithTier((CardTier)tier));
        return [new PackRewardData([.. cards.Select(card => new SingleRewardData(card, 0))], "PACK_VANILLA")];
    }

    static List<BundleRewardData> AllTypes() =>
    [
        new SingleRewardData("GOLD", AssetType.CurrencyLarge, RewardType.Currency, 100),
        new SingleRewardData("COIN_21", AssetType.CurrencyLarge, RewardType.Currency, 200),
        new SingleRewardData("BALL_CLASSIC", AssetType.Ball, RewardType.Cosmetic, 1),
        new SingleRewardData("AVATAR_0001", AssetType.Avatar, RewardType.Cosmetic, 1),
        new SingleRewardData("BANNER_0001", AssetType.Banner, RewardType.Cosmetic, 1),
        new SingleRewardData("CARDBACK_BLUE", AssetType.CardBack, RewardType.Cosmetic, 1),
        new SingleRewardData("PASS_PRESEASON_01", AssetType.PassLarge, RewardType.Pass, 1),
        Card,
        .. Packs(1, 5),
    ];

    /// <summary>
    /// Repeat evaluates its element once: Packs(10, 5) lists a single pack object ten times, and
    /// that pack lists a single card object five times.
    /// </summary>
    static List<BundleRewardData> Packs(int packs, int cards) =>
        [.. Enumerable.Repeat(new PackRewardData([.. Enumerable.Repeat(Card, cards)], "PACK_FREE"), packs)];
}

using Fieldmark.Client.PlayerState.Rewards;

namespace Fieldmark.Game.Rewards;

/// <summary>Saves the best for last: items, then cards, then packs, each from the lowest tier to the highest.</summary>
sealed class BundleRewardComparer : IComparer<BundleRewardData>
{
    public static BundleRewardComparer Instance { get; } = new();

    public int Compare(BundleRewardData? x, BundleRewardData? y) =>
        x == null || y == null ? 0 : (GroupOf(x), x.Tier).CompareTo((GroupOf(y), y.Tier));

    static int GroupOf(BundleRewardData reward) => reward switch
    {
        SingleRewardData { CardData: null } => 0,
        SingleRewardData => 1,
        _ => 2,
    };
}

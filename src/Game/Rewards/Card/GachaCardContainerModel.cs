/*
 * Builds one card model per reward, in the given order and with the same card back for all; a
 * mixed list is narrowed to single rewards first, so it can yield fewer cards.
 */
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Rewards.Card;

/// <summary>Rewards as cards, in their order.</summary>
public class GachaCardContainerModel : BaseContainerModel<GachaCardModel>
{
    public GachaCardContainerModel() => Models = [];

    public GachaCardContainerModel(IEnumerable<SingleRewardData> rewards, string? cardBackId) =>
        Models = [.. rewards.Select(reward => new GachaCardModel(reward, cardBackId))];

    /// <summary>Packs are left out.</summary>
    public GachaCardContainerModel(IEnumerable<BundleRewardData> rewards, string? cardBackId)
        : this(rewards.OfType<SingleRewardData>(), cardBackId)
    {
    }
}

using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>One reward as it is presented: a single card, or a pack with its pile.</summary>
/// <param name="PackId">None for a single reward.</param>
/// <param name="GachaCardModels">The one card, or those of the pack in the order in which they are revealed.</param>
public sealed record GachaRewardModel(string? PackId, IReadOnlyList<GachaCardModel> GachaCardModels, NextAnimationTrigger Trigger)
{
    /// <inheritdoc cref="GachaCardPileModel.OnCardAsked"/>
    public Action<int>? OnCardAsked { get; init; }

    /// <summary>A card of the pack has been turned over.</summary>
    public Action<GachaCardModel>? OnCardTurned { get; init; }
}

using Fieldmark.Client.Ui.Lists;
using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>The cards of an opened pack, in the order in which they are revealed.</summary>
public sealed class GachaCardPileModel : BaseContainerModel<GachaCardModel>
{
    /// <summary>The player has asked for the card with this number, counted from 1; 0 when the last one leaves.</summary>
    public Action<int>? OnCardAsked { get; init; }

    public Action<GachaCardModel>? OnCardTurned { get; init; }
}

using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.SellCard;

/// <summary>One of the player's own orders.</summary>
/// <param name="Missing">What the player lacks of the fee for taking it back.</param>
public sealed record TradingSellCardModel(
    TopBarModel TopBarModel, TradedCopyModel Copy, TimeRemainingModel TimeRemainingModel, Price InstantBuyPrice, Price CancelOfferPrice,
    int Missing, Action OnCancelPressed)
{
    public bool CanCancelOffer => Missing == 0;
}

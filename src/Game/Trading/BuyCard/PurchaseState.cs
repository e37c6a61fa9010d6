namespace Fieldmark.Game.Trading.BuyCard;

/// <summary>How far a purchase has come.</summary>
public enum PurchaseState
{
    Open,
    Buying,
    Bought,

    /// <summary>Sold to somebody else, taken back or expired.</summary>
    Gone,
}

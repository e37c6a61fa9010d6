using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Collection.Transfers;

/// <summary>The copies of a card that are not on the transfer list.</summary>
public readonly record struct FreeCopies(int Printable, int DigitalOnly)
{
    public int All => Printable + DigitalOnly;

    public static FreeCopies Of(CardCollectionCardData card, TransferList transferList)
    {
        transferList.GetCardCount(card.CardData.Id, out var printable, out var digital);
        return new(card.PrintableCopies - printable, card.Copies - card.PrintableCopies - digital);
    }
}

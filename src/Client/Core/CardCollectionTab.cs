namespace Fieldmark.Client.Core;

/// <summary>What the cards page is used for at the moment. It travels to the page as "CardCollectionTab".</summary>
public enum CardCollectionTab
{
    View = 0,
    Printing = 1,
    Releasing = 2,
    Transfers = 3,
    Decks = 4,
}

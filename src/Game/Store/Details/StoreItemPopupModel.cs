namespace Fieldmark.Game.Store.Details;

/// <summary>All that there is to say about an offer, such as the odds of a pack.</summary>
/// <param name="ItemContents">May hold markup and links.</param>
public sealed record StoreItemPopupModel(string ItemName, string ItemContents);

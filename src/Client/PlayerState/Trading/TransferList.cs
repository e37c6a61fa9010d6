namespace Fieldmark.Client.PlayerState.Trading;

/// <summary>The copies that the player has set aside for the market, by card and printability, in the order of the collection.</summary>
public sealed class TransferList(IReadOnlyList<TransferList.Entry>? entries = null)
{
    /// <summary>Copies that are alike; never none.</summary>
    public sealed record Entry(string CardId, IReadOnlyList<string> CardInstanceIds, bool Printable);

    public IReadOnlyList<Entry> Entries { get; } = entries ?? [];

    public bool Contains(string cardInstanceId) => Entries.Any(entry => entry.CardInstanceIds.Contains(cardInstanceId));

    public int GetCardCount(string cardId) => GetCardCount(cardId, out _, out _);

    public int GetCardCount(string cardId, out int printable, out int digital)
    {
        (printable, digital) = (0, 0);
        foreach (var entry in Entries)
        {
            if (entry.CardId == cardId)
                (entry.Printable ? ref printable : ref digital) += entry.CardInstanceIds.Count;
        }
        return printable + digital;
    }
}

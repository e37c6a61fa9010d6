namespace Fieldmark.Client.PlayerState;

/// <summary>A deck of the player.</summary>
/// <param name="Season">The number of the season whose cards it holds. Ids repeat in every season.</param>
public readonly record struct Deck(string Id, IReadOnlyList<string> CardIds, int Season)
{
    /// <summary>For an edited deck: the versions that it may replace on the backend. None for any.</summary>
    public IReadOnlyList<string>? From { get; init; }

    /// <summary>Whether it is the same deck with the same cards, whatever it may replace.</summary>
    public bool Equals(Deck other) => (Id, Season) == (other.Id, other.Season) && CardIds.SequenceEqual(other.CardIds);

    public override int GetHashCode() => HashCode.Combine(Id, Season);
}

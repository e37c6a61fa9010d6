namespace Fieldmark.Backend.Match;

/// <summary>The kinds of answer that a match waits for.</summary>
public enum RequestKind
{
    ChooseAction,
    DiscardCard,
    PickActiveCards,
    PickCardsFromSelection,
}

/// <summary>A card of either team.</summary>
public readonly record struct CardReference(int Team, int Card);

/// <summary>The answer that the match waits for, with everything that will be accepted.</summary>
public sealed record Request(string Id, int Team, RequestKind Kind)
{
    /// <summary>
    /// Under which this was asked before, if it was asked again. An answer to one of them may still be on its way, and counts as well.
    /// </summary>
    public string[]? EarlierIds { get; init; }

    /// <summary>Unix seconds, none for the computer and in lessons.</summary>
    public long? Deadline { get; init; }

    /// <summary>The moves of a <see cref="RequestKind.ChooseAction"/>.</summary>
    public Moves? Moves { get; init; }

    /// <summary>The cards of every other kind of request.</summary>
    public CardReference[] Cards { get; init; } = [];

    /// <summary>How many cards are to be picked, or still have to be discarded.</summary>
    public int Count { get; init; } = 1;

    public bool Optional { get; init; }

    /// <summary>The ability that asks, and that the picked cards go to.</summary>
    public Trigger? Source { get; init; }

    /// <summary>Picks or discards these cards, or declines when there are none. Moves are answers of their own.</summary>
    public MatchAction Answer(params CardReference[] cards) => Kind == RequestKind.DiscardCard
        ? new DiscardCard(cards.Length == 0 ? -1 : cards[0].Card)
        : new PickCards(Kind, cards);
}

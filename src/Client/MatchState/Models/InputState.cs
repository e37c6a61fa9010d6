using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>What the player has begun and not sent yet: a drag, or the cards picked so far. Every change is a new record.</summary>
public sealed record InputState
{
    /// <summary>The request that the input belongs to; a drag belongs to none and outlives them.</summary>
    public string? Id { get; init; }

    public int? CardToPlace { get; init; }

    /// <summary>The slot under the card to place, if it may go there.</summary>
    public Position? PlacingSlot { get; init; }

    /// <summary>The card to place is over the goalkeeper's slot.</summary>
    public bool PlacingGoalkeeper { get; init; }

    /// <summary>The card on the pitch that the card to place would boost.</summary>
    public int? SkillBoostedCard { get; init; }

    public int? MovingCard { get; init; }

    /// <summary>The slot under the moving card, if it may go there.</summary>
    public Position? MovingSlot { get; init; }

    /// <summary>The ball is being dragged.</summary>
    public bool Passing { get; init; }

    /// <summary>The card under the ball.</summary>
    public int? ReceivingCard { get; init; }

    public int? CardToDiscard { get; init; }

    /// <summary>The card to discard is where it would be discarded.</summary>
    public bool Discarding { get; init; }

    public IReadOnlyList<CardReference> SelectedActiveCards { get; init; } = [];

    public IReadOnlyList<CardReference> SelectedCardsFromSelection { get; init; } = [];

    public bool HasInput() =>
        (CardToPlace ?? SkillBoostedCard ?? MovingCard ?? ReceivingCard ?? CardToDiscard) != null || (PlacingSlot ?? MovingSlot) != null
        || PlacingGoalkeeper || Passing || Discarding || SelectedActiveCards.Count > 0 || SelectedCardsFromSelection.Count > 0;
}

/*
 * Reads from the game whether the player must discard and how far he has got; without such a
 * request everything stays off.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The player is asked to discard.</summary>
/// <param name="IsHolding">He has taken up the card.</param>
public sealed record DiscardSelectionModel(bool Show, bool Optional, int Remaining, bool IsHolding = false)
{
    public DiscardSelectionModel(GameModel game) : this(false, false, 0)
    {
        // A request whose Remaining is 0 still counts as one card, so the texts never ask for
        // none.
        if (game.Asked<DiscardCardsPayload>(InputRequired.DiscardCard) is { } discard)
            (Show, Optional, Remaining, IsHolding) =
                (true, discard.Optional, Math.Max(1, discard.Remaining), game.InputState?.CardToDiscard != null);
    }

    public Action? SkipClicked { get; set; }
}

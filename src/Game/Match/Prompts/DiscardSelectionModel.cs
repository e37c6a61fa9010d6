using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The player is asked to discard.</summary>
public sealed record DiscardSelectionModel(bool Show, bool Optional, int Remaining)
{
    public DiscardSelectionModel(GameModel game) : this(false, false, 0)
    {
        if (game.Asked<DiscardCardsPayload>(InputRequired.DiscardCard) is { } discard)
            (Show, Optional, Remaining) = (true, discard.Optional, Math.Max(1, discard.Remaining));
    }

    public Action? SkipClicked { get; set; }
}

using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The player holds more cards than he may keep, or has just lost one for that.</summary>
public sealed record HandFullWarningModel(bool Show, int MaxHandSize)
{
    public HandFullWarningModel(GameModel game) : this(false, game.PlayerTeam.State.MaxHandSize)
    {
        var (now, before) = (game.PlayerTeam.State, game.PlayerTeam.LastState);
        var wasForced = before != null && now.ForceDiscardedState is { } forced && forced.Id != before.ForceDiscardedState?.Id;
        // Being asked to discard says it more plainly, at the same place.
        var isAsked = game.Asked<DiscardCardsPayload>(InputRequired.DiscardCard) != null;
        var wasAsked = game.LastState?.InputRequired is { Type: InputRequired.DiscardCard } last && last.TeamIndex == game.PlayerIndex;
        // Between two such questions it would only flicker.
        Show = !isAsked && (wasForced || now.Hand.Length > now.MaxHandSize && !wasAsked);
    }
}

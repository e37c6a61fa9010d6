using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Backend.Players;

/// <summary>
/// What a deck must be to be played: twenty different owned cards of its season, one of them a goalkeeper. The cup takes none of a season
/// that is over.
/// </summary>
public static class DeckRules
{
    public const int Size = Starter.DeckSize;

    /// <summary>How many cards a deck may hold while the player is still choosing among them.</summary>
    public const int LargestDraft = 50;

    /// <summary>The rules that a deck breaks, each with the cards at fault.</summary>
    public static IEnumerable<ValidationError> Broken(
        GameWorld world, PlayerState player, IReadOnlyList<string> cardIds, int season, GameMode mode)
    {
        if (mode == GameMode.Competitive && season != world.Running.Number)
            yield return Error(ErrorCodes.DeckSeasonOver, cardIds);

        if (cardIds.Count != Size)
            yield return Error(ErrorCodes.DeckSize, []);

        var goalkeepers = cardIds.Where(id => world.Cards.GetValueOrDefault(id)?.IsGoalkeeper == true).ToList();
        if (goalkeepers.Count != 1)
            yield return Error(ErrorCodes.DeckGoalkeeper, goalkeepers);

        var duplicates = cardIds.GroupBy(id => id).Where(group => group.Count() > 1).Select(group => group.Key).ToList();
        if (duplicates.Count > 0)
            yield return Error(ErrorCodes.DeckDuplicate, duplicates);

        var strangers = cardIds.Where(id => world.Cards.GetValueOrDefault(id)?.Season != season).ToList();
        if (strangers.Count > 0)
            yield return Error(ErrorCodes.DeckSeason, strangers);

        var owned = player.Cards.Select(card => card.CardId).ToHashSet();
        var missing = cardIds.Where(id => !owned.Contains(id)).ToList();
        if (missing.Count > 0)
            yield return Error(ErrorCodes.DeckNotOwned, missing);
    }

    static ValidationError Error(string code, IEnumerable<string> cards) => new() { ReasonCode = code, FailedCardIds = { cards } };
}

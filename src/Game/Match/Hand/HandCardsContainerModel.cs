/*
 * Works out how a team's hand stands in the current match state and, by comparing it with the
 * state before, which cards have left and where to. The constructor does it in two steps: first
 * what holds for the state alone, then, given an earlier state, the differences.
 * HandCardsContainerViewModel reads the result to place, draw or send off its cards.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Match.Hand;

/// <summary>One team's hand, and where the cards went that have left it since the last state.</summary>
public sealed class HandCardsContainerModel
{
    public sealed record Card(HandCardModel CardModel, HandCardPreviewModel PreviewModel);

    /// <summary>
    /// Null for the opponent, which makes the lesson flags below false for him.
    /// </summary>
    readonly FtueModel? _lesson;

    public HandCardsContainerModel(TeamModel team)
    {
        var (state, cardBack) = (team.State, team.Data.Customisation?.CardBack);
        var asked = CardsAskedFor(team.Game);
        CardModels =
        [
            .. team.Hand.Select(card => new Card(
                new HandCardModel(card, cardBack) { IsAskedFor = asked.Contains(card.CardIndex) }, new HandCardPreviewModel(card))),
        ];
        (Player, PlayedGoalkeeper, DiscardedCards) = (team.IsPlayer, state.ActiveGoalkeeper, state.DiscardPile);
        Discarding = team.Game.State.InputRequired is { Type: InputRequired.DiscardCard } request && request.TeamIndex == team.TeamIndex;
        HidesGoal = !Player && new FieldModel(team.Game).TargetPosition == 1;
        _lesson = Player ? team.Game.Ftue : null;
        // Without an earlier state nothing can have left: the two flags below stay false and both
        // dictionaries empty.
        if (team.LastState is not { } last)
            return;

        // An event is new when its id differs from the last one, or when there was none before, so
        // one that stays in the state is reported once.
        ForceDiscarded = state.ForceDiscardedState is { } forced && forced.Id != last.ForceDiscardedState?.Id;
        SkipDiscardedAnimation = state.SkipDiscardedAnimationState is { } skipped && skipped.Id != last.SkipDiscardedAnimationState?.Id;
        // With cards 3, 5 and 8 before and 3, 8 and 9 now, 5 has left; the new 9 plays no part.
        var left = last.Hand.Except(state.Hand).ToList();
        foreach (var slot in team.ActiveCards.SelectMany(static column => column))
        {
            if (slot.Card is not { } card)
                continue;
            // The card that gave the boost goes to the boosted footballer's slot. A boost that the
            // last state had already is passed over.
            if (card.State.SkillBoost is { } boost && boost.Id != card.LastState?.SkillBoost?.Id && left.Contains(boost.Card))
                SkillBoostedCards[boost.Card] = slot.Position;
            if (left.Contains(card.CardIndex))
                PlayedCards[card.CardIndex] = slot.Position;
        }
    }

    public IReadOnlyList<Card> CardModels { get; }

    /// <summary>The slots on which cards were placed, by card index.</summary>
    public Dictionary<int, Position> PlayedCards { get; } = [];

    /// <summary>The slots of the footballers whom cards have boosted, by card index.</summary>
    public Dictionary<int, Position> SkillBoostedCards { get; } = [];

    /// <summary>Negative for none.</summary>
    public int PlayedGoalkeeper { get; }

    public int[] DiscardedCards { get; }

    /// <summary>The team didn't choose the card that it has lost.</summary>
    public bool ForceDiscarded { get; }

    public bool SkipDiscardedAnimation { get; }

    /// <summary>The team is asked to discard.</summary>
    public bool Discarding { get; }

    public bool Player { get; }

    /// <summary>The opponent's goal is seen where he usually holds his cards.</summary>
    public bool HidesGoal { get; }

    public bool ShowExplanation => _lesson?.NewStage == "handIntro";

    public bool ShowPreviewTooltip => _lesson?.Stage == "previewCard";

    public bool ShowExplanationRework => _lesson?.NewStage == "handIntroRework";

    public bool ShowAttackIntroRework => _lesson?.NewStage == "attackIntroRework";

    public bool ShowPreviewReworkTooltip => _lesson?.NewStage == "previewCardRework";

    public bool ShowCardCostReworkTooltip => _lesson?.NewStage == "cardCostIntroRework";

    /// <summary>
    /// A request to choose an action comes first and gives the cards to deploy, to place in goal or
    /// to boost with. Failing that, it is the cards that may be discarded, and with neither request
    /// the set is empty.
    /// </summary>
    static HashSet<int> CardsAskedFor(GameModel game) =>
        game.Asked<ChooseActionInputPayload>(InputRequired.ChooseAction) is { } moves
            ? [.. moves.PossibleDeployment.Keys, .. moves.GoalkeepersToPlace, .. moves.PossibleSkillBoosts.Keys]
            : [.. game.Asked<DiscardCardInputPayload>(InputRequired.DiscardCard)?.Cards ?? []];
}

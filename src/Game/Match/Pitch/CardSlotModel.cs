/*
 * Condenses the state of one slot, its card and the current lesson into the flags by which
 * CardSlotViewModel lights up, hints and takes drops. One constructor serves field slots, the
 * other goalkeepers. The flags are read once and stay as they were, so a change in the match shows
 * only through a new model.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>One slot, and what it means to whatever is being dragged.</summary>
public sealed class CardSlotModel
{
    public enum TooltipType { FirstCard, AdditionalCard, PlaceCard, PlaceFastCard, ReplaceCard, BackSlotsEnabled, PlaceGoalkeeper }

    /// <summary>
    /// The view looks at these before TooltipType. Highlight2PlayersSlotRework has no hint there
    /// and only lights the slot.
    /// </summary>
    public enum TooltipReworkType { FirstCard, Highlight2PlayersSlotRework, AdditionalCard, StrongerAttackingCard }

    public CardSlotModel(SlotModel slot)
    {
        IsPlayer = slot.Team.IsPlayer;
        (Position, CanPlace, Placing, CanMove, Moving) = (slot.Position, slot.CanPlace, slot.Placing, slot.CanMove, slot.Moving);
        if (slot.Card is { } card)
        {
            // A card that is moving, being removed or previewed elsewhere leaves the slot
            // unoccupied, yet HasBall and Guard stay unset, as they are worked out only where
            // there is no card.
            IsOccupied = !card.Moving && !card.Removing && card.PreviewPosition == null;
            (CanReceive, Receiving) = (card.CanReceive, card.Receiving);
            (CanSkillBoost, SkillBoosting) = (card.CanBeSkillBoosted, card.SkillBoosting);
            SkillBoostCard = card.CanBeSkillBoosted ? card.CardIndex : null;
        }
        else
        {
            HasBall = slot.Team.Game.State.Ball is var ball && ball.Team == slot.Team.TeamIndex && ball.Position == Position;
            // Only the front row, Y of 0, shows a guard, so a column has one at most.
            Guard = Position.Y == 0 && slot.Team.GuardOf(Position.X) is { } guard ? new(guard, ActiveCardModel.ViewMode.Pitch) : null;
        }

        var lesson = slot.Team.Game.Ftue;
        // Null for the other team, so that its slots can't match a new stage.
        var newCue = lesson.TeamIndex == slot.Team.TeamIndex ? lesson.NewStage : null;
        // Order matters: the first two cases hold even where ValidPlace is false, while those
        // after the check need it.
        Tooltip = lesson.Stage switch
        {
            _ when newCue == "backSlotsEnabled" && lesson.Position == Position => TooltipType.BackSlotsEnabled,
            "highlightReplaceCard" when slot.Card is { ValidReplace: true } => TooltipType.ReplaceCard,
            _ when !slot.ValidPlace => null,
            "highlightFirstPlaceCard" => TooltipType.FirstCard,
            "highlightAdditionalPlaceCard" => TooltipType.AdditionalCard,
            "highlightPlaceCard" => TooltipType.PlaceCard,
            "placeFastCard" => TooltipType.PlaceFastCard,
            _ => null,
        };
        // Only the row is compared, so a lesson at Y of 1 marks the team's whole back row.
        TooltipRework = lesson.Stage switch
        {
            _ when newCue == "highlight2PlayersSlotRework" && lesson.Position.Y == Position.Y =>
                TooltipReworkType.Highlight2PlayersSlotRework,
            _ when !slot.ValidPlace => null,
            "highlightFirstPlaceCardRework" => TooltipReworkType.FirstCard,
            "highlightAddtionalPlaceCardRework" => TooltipReworkType.AdditionalCard,
            "placeAdjacentCardRework" => TooltipReworkType.StrongerAttackingCard,
            _ => null,
        };
    }

    /// <summary>
    /// Position, moving, receiving and boosting keep their defaults, so AcceptsCard depends on
    /// CanPlace alone.
    /// </summary>
    public CardSlotModel(GoalkeeperModel slot)
    {
        (Goalkeeper, IsPlayer) = (true, slot.Team.IsPlayer);
        IsOccupied = slot.Card != null;
        // An empty goal is drawn only while a card can be placed in it.
        HideSlot = slot.Card == null && !slot.CanPlace;
        (CanPlace, Placing) = (slot.CanPlace, slot.Placing);
        if (slot.ValidPlace && slot.Team.Game.Ftue.Stage == "highlightGoalkeeperPlaceCard")
            Tooltip = TooltipType.PlaceGoalkeeper;
    }

    public Position Position { get; }

    public bool Goalkeeper { get; }

    public bool HideSlot { get; }

    public bool IsPlayer { get; }

    /// <summary>The ball lies here, and nobody with it.</summary>
    public bool HasBall { get; }

    /// <summary>Whoever would meet an attack through this column, though nobody stands in it.</summary>
    public ActiveCardModel? Guard { get; }

    /// <summary>A card lies here that is not making way.</summary>
    public bool IsOccupied { get; }

    public bool CanPlace { get; }

    public bool Placing { get; }

    public bool CanMove { get; }

    public bool Moving { get; }

    public bool CanReceive { get; }

    public bool Receiving { get; }

    public bool CanSkillBoost { get; }

    public bool SkillBoosting { get; }

    /// <summary>The card here, if the one that is being dragged can boost it.</summary>
    public int? SkillBoostCard { get; }

    public TooltipType? Tooltip { get; }

    public TooltipReworkType? TooltipRework { get; }

    /// <summary>
    /// SkillBoostCard is tested against null, so a card with index 0 counts too.
    /// </summary>
    public bool AcceptsCard => CanPlace || CanMove || SkillBoostCard != null;

    /// <summary>
    /// Starts as null on each new model, so it has to be set again; without it a drop makes its
    /// sound and nothing more.
    /// </summary>
    public Action<SceneObject>? ItemDropped { get; set; }
}

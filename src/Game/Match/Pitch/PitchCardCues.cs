/*
 * Turns the lesson's current stage into the tooltip, if any, that a card has to carry.
 * PitchCardModel asks both tables once, while it is built, so a card's cues change only with a new
 * model. Both look first at Stage, for what the player is asked to do, and test whether this card
 * can do it. If no such arm fits, they fall back on NewCueAbout, which yields a cue only for the
 * card at which the lesson points. Nothing is stored here.
 */
using Fieldmark.Client.MatchState.Models;
using static Fieldmark.Game.Match.Pitch.PitchCardModel;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Which cue of a lesson concerns which card. A request holds while its cue does; an explanation is given once.</summary>
static class PitchCardCues
{
    /// <summary>
    /// The upper arms don't ask whether the lesson points at the card: with three valid receivers,
    /// "highlightFirstPass" marks all three. A card that fails its condition drops into the inner
    /// switch, as does a stage that isn't listed above, and gets null unless the new cue is about
    /// it.
    /// </summary>
    public static TooltipType? TooltipOf(CharacterModel card) => card.Team.Game.Ftue.Stage switch
    {
        "highlightFirstPass" when card.ValidReceiver => TooltipType.FirstPass,
        "highlightPassCentre" when card.ValidReceiver => TooltipType.CentrePass,
        "highlightPassStronger" when card.ValidReceiver => TooltipType.StrongerPass,
        "highlightSkillBoost" when card.ValidSkillBoost => TooltipType.SkillBoost,
        "highlightSelectCentreCard" when card.CanBeSelected => TooltipType.SelectCentreCard,
        "highlightMoveCard" when card.CanMove => TooltipType.MoveCard,
        "selectOpponentToStun" when card.CanBeSelected => TooltipType.SelectOpposite,
        "boostBallCarrier" when card.CanBeSelected => TooltipType.SelectBallCarrier,
        _ => NewCueAbout(card) switch
        {
            "defenderIntro" => TooltipType.DefenderIntro,
            "strongerDefender" => TooltipType.StrongerDefender,
            "attackWeakness" => TooltipType.AttackWeakness,
            "laneStatComparison" => TooltipType.LaneStatComparison,
            "replaceCardIntro" => TooltipType.ReplaceCardIntro,
            "skillBoostIntro" => TooltipType.SkillBoostIntro,
            "highlightSkillBoostTransitional" => TooltipType.SkillBoostTransitional,
            "attackPenaltyExplanation" => TooltipType.AttackPenalty,
            "noPassToExhaustedCards" => TooltipType.ExhaustedPass,
            "defenderOrder" => TooltipType.DefenderOrder,
            "movedCardExhausted" => TooltipType.MovedCardExhausted,
            "ballCarrierImmovable" => TooltipType.BallCarrierImmovable,
            "cardsHaveAbilities" => TooltipType.CardsHaveAbilities,
            "highlightExhaustedDefender" => TooltipType.ExhaustedDefender,
            _ => null,
        },
    };

    /// <summary>
    /// Shares no stage name with TooltipOf, so a new stage belongs in one table only. Close names
    /// differ in kind: "highlightFirstPassRework" is a request to valid receivers, while
    /// "highlightFirstPassIntroRework" explains something about one card.
    /// </summary>
    public static TooltipReworkType? TooltipReworkOf(CharacterModel card) => card.Team.Game.Ftue.Stage switch
    {
        "highlightFirstPassRework" when card.ValidReceiver => TooltipReworkType.FirstPass,
        "highlightMoveCardRework" when card.CanMove => TooltipReworkType.MoveCard,
        "highlightFirstPass3rdMatchRework" when card.ValidReceiver => TooltipReworkType.PassStrongerAttackingCard,
        _ => NewCueAbout(card) switch
        {
            "opponentPlaceCardRework" => TooltipReworkType.OpponentPlaceCard,
            "previewOpponentCardRework" => TooltipReworkType.PreviewOpponentCard,
            "strongerDefenderRework" => TooltipReworkType.StrongerDefender,
            "attackWeaknessRework" => TooltipReworkType.AttackWeakness,
            "defenderIntroRework" => TooltipReworkType.DefenderIntro,
            "highlightFirstPassIntroRework" => TooltipReworkType.HighlightFirstPassRework,
            "moveCardIntroRework" => TooltipReworkType.MoveCardIntro,
            "highlightDefenderRework" => TooltipReworkType.HighlightDefender,
            "exhaustedCardIntroRework" => TooltipReworkType.ExhaustedIntro,
            "moveBallCarrierIntroRework" => TooltipReworkType.MoveBallCarrierIntro,
            "highlightDefenderAttackIntroRework" => TooltipReworkType.HighlightDefenderAttackIntro,
            "highlightBallCarrierRework" => TooltipReworkType.HighlightBallCarrier,
            "passStrongerAttackingCardRework" => TooltipReworkType.PassStrongerAttackingIntroCard,
            _ => null,
        },
    };

    /// <summary>The cue, in the first state that has it and if it points at this card.</summary>
    public static string? NewCueAbout(CharacterModel card) => IsPointedAt(card) ? card.Team.Game.Ftue.NewStage : null;

    /// <summary>
    /// Both indices have to agree, since the card index alone could also fit a card of the other
    /// team.
    /// </summary>
    public static bool IsPointedAt(CharacterModel card) =>
        card.Team.Game.Ftue is var lesson && lesson.TeamIndex == card.Team.TeamIndex && lesson.CardIndex == card.CardIndex;
}

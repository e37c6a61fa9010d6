using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>A card on the pitch, and what may be done with it.</summary>
public sealed class PitchCardModel(CharacterModel card)
{
    public enum TooltipType
    {
        DefenderIntro, FirstPass, StrongerDefender, AttackWeakness, LaneStatComparison, CentrePass, ReplaceCardIntro, SkillBoostIntro,
        SkillBoost, SkillBoostTransitional, StrongerPass, AttackPenalty, ExhaustedPass, DefenderOrder, SelectCentreCard, MoveCard,
        MovedCardExhausted, BallCarrierImmovable, CardsHaveAbilities, SelectOpposite, ExhaustedDefender, SelectBallCarrier,
    }

    public enum TooltipReworkType
    {
        OpponentPlaceCard, PreviewOpponentCard, StrongerDefender, AttackWeakness, DefenderIntro, HighlightFirstPassRework, FirstPass,
        MoveCardIntro, HighlightDefender, MoveCard, ExhaustedIntro, MoveBallCarrierIntro, HighlightDefenderAttackIntro,
        HighlightBallCarrier, PlaceStrongerAttackingCard, PassStrongerAttackingIntroCard, PassStrongerAttackingCard,
    }

    public int CardIndex { get; } = card.CardIndex;

    public bool IsPlayerCard { get; } = card.IsPlayer;

    public ActiveCardModel CardModel { get; } = new(card, ActiveCardModel.ViewMode.Pitch);

    public string CardName { get; } = $"{card.Data.FirstName} {card.Data.SecondName}";

    public FieldPosition Position { get; } = card.Position ?? throw new ArgumentException("The card is not on the pitch.", nameof(card));

    /// <summary>Where it would go if the card that is held over it were dropped.</summary>
    public FieldPosition? PreviewPosition { get; } = card.PreviewPosition;

    public bool CanMove { get; } = card.CanMove;

    public bool Moving { get; } = card.Moving;

    /// <inheritdoc cref="GameModel.HasActed"/>
    public bool HasActed { get; } = card.Team.Game.HasActed;

    /// <summary>It would have to leave for the card that is held over it.</summary>
    public bool Removing { get; } = card.Removing;

    public bool CanSkillBoost { get; } = card.CanBeSkillBoosted;

    public bool CanReceive { get; } = card.CanReceive;

    /// <summary>The player holds the ball, and can't pass it to this team-mate; or he picks cards, and this is none of those.</summary>
    public bool IsOutOfReach { get; } = new FieldModel(card.Team.Game).IsPicking
        ? !card.CanBeSelected
        : card.Team.Game is { InputState.Passing: true } game && card is { IsPlayer: true, CanReceive: false }
            && card.Position?.Position != game.State.Ball.Position;

    public bool CanBeSelected { get; } = card.CanBeSelected;

    public bool IsSelected { get; } = card.IsSelected;

    public TooltipType? Tooltip { get; } = PitchCardCues.TooltipOf(card);

    public TooltipReworkType? TooltipRework { get; } = PitchCardCues.TooltipReworkOf(card);

    public Action? InfoClicked { get; set; }

    public Action? Selected { get; set; }

    public Action<SceneObject>? ItemDropped { get; set; }

    /// <summary>Told when the player has pulled at it in vain: where it lies, and what it was over if he could take it up.</summary>
    public Action<SceneObject, SceneObject?>? Refused { get; set; }
}

using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Hand;

/// <summary>A card that is lifted out of the hand to be read.</summary>
public sealed class HandCardPreviewModel(CharacterModel card)
{
    public FullCardModel CardModel { get; } = new(card);

    public bool CanDiscard { get; } = card.CanDiscard;

    public bool IsPlayable { get; } = card.CanPlace || card.CanPlaceGoalkeeper || card.CanDiscard || card.CanSkillBoost;
}

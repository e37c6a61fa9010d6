using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The card that one team has flipped for the ball.</summary>
public sealed class PossessionFlipCardModel(CharacterModel card)
{
    public ActiveCardModel CardModel { get; } = new(card, ActiveCardModel.ViewMode.SkillFlip);

    public string? CardBackId { get; } = card.Team.Data.Customisation?.CardBack;
}

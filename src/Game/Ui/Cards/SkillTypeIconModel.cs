/*
 * Turns the skills of a character or a card into icon models in the order of SkillTypes. Models
 * made from a character keep the default CardTier.Invalid.
 */
using Fieldmark.Game.Match.Document;
using Fieldmark.Game.PlayerState;
using Fieldmark.Game.Ui.Lists;

namespace Fieldmark.Game.Ui.Cards;

/// <summary>One skill of a card.</summary>
public sealed record SkillTypeIconModel(SkillType Type, CardTier CardTier = CardTier.Invalid);

/// <summary>The skills of a card.</summary>
public sealed class SkillTypeContainerModel : BaseContainerModel<SkillTypeIconModel>
{
    public SkillTypeContainerModel(CharacterData data) => Models = [.. data.SkillTypes.Select(type => new SkillTypeIconModel(type))];

    /// <summary>
    /// Null data gives an empty list, not an error.
    /// </summary>
    public SkillTypeContainerModel(CardData? data) => Models = data == null ? [] : [.. data.SkillTypes.Select(type => new SkillTypeIconModel(type, data.Tier))];
}

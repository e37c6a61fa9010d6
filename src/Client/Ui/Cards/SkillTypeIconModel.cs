/*
 * Turns the skills of a character or a card into one icon model each, in the order of the data,
 * with a tier only where they come from a card.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>One skill of a card.</summary>
public sealed record SkillTypeIconModel(SkillType Type, CardTier CardTier = CardTier.Invalid);

/// <summary>The skills of a card.</summary>
public sealed class SkillTypeContainerModel : BaseContainerModel<SkillTypeIconModel>
{
    public SkillTypeContainerModel(CharacterData data) => Models = [.. data.SkillTypes.Select(type => new SkillTypeIconModel(type))];

    /// <summary>
    /// A null card gives an empty list, not null.
    /// </summary>
    public SkillTypeContainerModel(CardData? data) =>
        Models = data == null ? [] : [.. data.SkillTypes.Select(type => new SkillTypeIconModel(type, data.Tier))];
}

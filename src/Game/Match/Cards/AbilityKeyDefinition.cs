using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Cards;

/// <summary>What the card detail says about a kind of ability.</summary>
public sealed record AbilityKeyDefinition(LocalizedString TitleString, LocalizedString DescriptionString)
{
    static readonly AbilityKeyDefinition AsPrinted = new("ability.printed.title", "ability.printed.description");

    /// <summary>Only what a card gets during a match needs words of its own; all other abilities are printed on it.</summary>
    public static BaseMapping<AbilityType, AbilityKeyDefinition?> AbilityTypeToAbilityKeyDefinitionMapping { get; } = new(
        AbilityType.Invalid, AsPrinted,
        new(AbilityType.Invalid, null),
        new(AbilityType.Stunned, new("ability.stunned.title", "ability.stunned.description")),
        new(AbilityType.SkillFlips, new("ability.skillFlips.title", "ability.skillFlips.description")));
}

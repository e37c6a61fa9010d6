/*
 * Lists a key for each ability, selected when its ID equals activeId, with extra flips last.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>All abilities of a card, to choose from.</summary>
public sealed class AbilityKeyIconContainerModel : BaseContainerModel<AbilityKeyIconModel>
{
    public AbilityKeyIconContainerModel(CharacterModel character, string? activeId)
    {
        var keys = character.Abilities.Values.Select(ability => new AbilityKeyIconModel(ability, ability.Id == activeId)).ToList();
        // The flips have no AbilityModel to take an ID from, so theirs is built from the card's.
        if (AbilityIconModel.ExtraSkillFlips(character) is { } flips)
            keys.Add(new AbilityKeyIconModel(flips, false) { Id = $"{character.CardData?.Id}_SKILLFLIPS" });
        Models = keys;
    }
}

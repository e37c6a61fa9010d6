/*
 * Lists one sign for each ability of the card and, at the end, one for extra flips when the card
 * has more than its base value.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The signs on the face of a card.</summary>
public sealed class AbilityIconContainerModel : BaseContainerModel<AbilityIconModel>
{
    public AbilityIconContainerModel() => Models = [];

    public AbilityIconContainerModel(CharacterModel character)
    {
        var icons = character.Abilities.Values.Select(static ability => new AbilityIconModel(ability)).ToList();
        if (AbilityIconModel.ExtraSkillFlips(character) is { } flips)
            icons.Add(flips);
        Models = icons;
    }
}
